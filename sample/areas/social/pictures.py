"""What the chat, the friends' pages, the letters and the league's pages are drawn with."""

from art import (BRONZE, GOLD, INK, WHITE, Drawing, circle, ellipse, emblems, gradient, kit, label, line, paint, path,
                 polygon, radial, rect, rod, vistas, widgets)
from packer import icon, picture, stretchable

FOLDER = "ui/layers/SocialLayer"
FIRST_VIP_BADGE, NO_GIFT_WAITS, GIFT_SENT = 2435, 2520, 2521
CHANNELS = {"quanbu": "全部", "shijie": "世界", "lianmeng": "联盟", "miyu": "私聊"}
NETWORKS = {"sina": ("博", "cinnabar"), "tencent": ("腾", "walnut"), "wechat": ("信", "jade")}


def add(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)


def chosen_tab(width, height, text=""):
    right = width - 1
    return Drawing(width, height,
                   path(f"M1 {height} V11 Q1 1 11 1 H{right - 10} Q{right} 1 {right} 11 V{height} Z", paint("cinnabar"), 2),
                   line(f"M5 {height - 2} V12 Q5 5 12 5 H{width - 12} Q{width - 5} 5 {width - 5} 12 V{height - 2}", GOLD, 1.6),
                   rect(8, 7, width - 16, height * 0.3, paint("gloss"), 5),
                   text and label(text, width / 2, height / 2, 24, edge=2))


def bubble(fill, edge):
    return lambda width, height: Drawing(width, height, rect(1, 1, width - 2, height - 2, fill, 7, 1.6, edge))


def gender(colour, sign):
    return Drawing(26, 26, circle(13, 13, 12, colour, 1.8), line(sign, WHITE, 2))


def letter():
    return Drawing(48, 40, rect(3, 6, 42, 30, paint("paper"), 3, 2), line("M4 8 L24 24 L44 8", "#B48A50", 1.8),
                   circle(24, 23, 6, paint("cinnabar"), 1.4))


def standard(sign):
    """A league's flag between two spears."""
    spears = [[rod(f"M{110 + 84 * side} 36 L{110 - 70 * side} 262", "#94642F", 6),
               polygon([(110 + 98 * side, 4), (110 + 92 * side, 44), (110 + 74 * side, 33)], gradient("#F4F6F4", "#7C898E"), 2)]
              for side in (-1, 1)]
    return Drawing(220, 280, ellipse(110, 268, 92, 9, INK, opacity=0.25), spears, rod("M110 14 V266", "#8E2C1E", 7),
                   path("M48 44 H172 V196 L110 232 L48 196 Z", paint("wu"), 2.4),
                   line("M57 44 V191 L110 221 L163 191 V44", GOLD, 2), rect(36, 34, 148, 12, BRONZE, 6, 2),
                   circle(110, 16, 9, BRONZE, 2), circle(110, 124, 43, paint("paper"), 2),
                   label(sign, 110, 123, 56, "#A3281A", bold=True))


stretchable(f"{FOLDER}/tab_chosen.png", chosen_tab, 48, 48)
stretchable(f"{FOLDER}/received.png", bubble("#FFFAEC", "#B48A50"), 24, 24)
stretchable(f"{FOLDER}/sent.png", bubble("#D9EDC0", "#6C9A48"), 24, 24)
for name, text in CHANNELS.items():
    picture(f"ui/layers/ChatLayer/{name}.png", chosen_tab(130, 48, text))
for name, (sign, colour) in NETWORKS.items():
    for ending, pressed in (("", False), ("_down", True)):
        button = widgets.disc(68, colour, pressed).plus(label(sign, 36, 35, 32, edge=2, bold=True))
        for size in (72, 60):
            add(f"{name}_{size}{ending}", button.fitted(size, size))

add("male", gender("#2F5F93", "M11 11 a4 4 0 1 0 0.1 0 M14 12 L19 7 M15 7 H19 V11"))
add("female", gender("#C2457A", "M13 6 a4 4 0 1 0 0.1 0 M13 14 V21 M10 18 H16"))
add("letter", letter())
add("unread", Drawing(56, 28, rect(1, 1, 54, 26, "#E23B22", 13, 1.8), label("未读", 28, 14, 18)))
add("standard", standard("盟"))
add("question", widgets.disc(28, "jade").plus(label("?", 16, 15, 20, edge=1, bold=True)))
add("pointer", Drawing(16, 26, polygon([(15, 2), (2, 13), (15, 24)], BRONZE, 1.8)))
add("apply", widgets.button(112, 46, "cinnabar", text="申请", font=22))
add("withdraw", widgets.button(112, 46, "walnut", text="撤回", font=22))
add("rays", emblems.framed(256, 350, rect(0, 0, 256, 350, radial("#F29A4A", "#B4371F", "#6E1A12")),
                           emblems.rays(128, 172, 260, 16, GOLD, 0.2), widgets.glow(230).centred(128, 172),
                           [vistas.cloud(x, y, 0.8, 0.3) for x, y in ((50, 300), (210, 324), (200, 44))],
                           [widgets.spark(size).centred(x, y) for x, y, size in ((44, 66, 30), (214, 104, 22), (200, 262, 28))]))
add("bamboo", Drawing(kit("bamboo").width, kit("bamboo").height, kit("bamboo").at(0, 0, opacity=0.8)))

for level in range(1, 11):
    icon(FIRST_VIP_BADGE + level - 1, f"{FOLDER}/vip_{level}.png",
         Drawing(64, 26, rect(1, 1, 62, 24, BRONZE, 12, 1.6), rect(4, 4, 56, 18, paint("cinnabar"), 9),
                 label(f"VIP{level}", 32, 13, 16, "#FFDF8C", 1, bold=True)))
icon(NO_GIFT_WAITS, f"{FOLDER}/no_gift.png", widgets.button(60, 54, "dim"))
icon(GIFT_SENT, f"{FOLDER}/gift_sent.png", widgets.button(60, 54, "dim"))
