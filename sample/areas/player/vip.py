"""The pictures of the VIP screen."""

from art import BRONZE, CREAM, GOLD, Drawing, circle, emblems, group, label, paint, path, title, widgets
from packer import icon, picture, rule

for level in range(rule("kTopVipLevel") + 1):
    wings = [group(path(f"M0 0 Q30 {-10 - 8 * feather} {66 - 3 * feather} {-14 * feather} Q50 {16 - 8 * feather} 0 14 Z",
                        paint("roofGold"), 1.6), scale=(side * 1.2, 1.2), y=14)
             for side in (-1, 1) for feather in reversed(range((level + 2) // 3))]
    silk = paint(("dim", "jade", "indigo", "cinnabar")[(level + 3) // 4])
    icon(2456 + level, f"ui/vip/page_{level}.png", Drawing(400, 320, group(
        widgets.glow(190).centred(0, 0), path("M-30 30 V112 L0 94 L30 112 V30 Z", paint("cinnabar"), 2), wings,
        path("M-30 -44 L-38 -78 L-16 -62 L0 -86 L16 -62 L38 -78 L30 -44 Z", paint("roofGold"), 2),
        circle(0, 0, 54, BRONZE, 2.2), circle(0, 0, 46, silk, 1.6), label("VIP", 0, -24, 20, GOLD, 1.5, bold=True),
        title(str(level), 50).centred(0, 13), x=88, y=166)))
icon(2467, "ui/vip/dot.png", Drawing(24, 52, circle(12, 25, 5.5, paint("paperIn"), 1.6, "#B48A50")))
icon(2468, "ui/vip/marker.png", Drawing(24, 52, circle(12, 25, 8, paint("cinnabar"), 1.8)))
picture("ui/vip/ribbon.png", Drawing(120, 40, path("M2 3 H118 L108 20 L118 37 H2 L12 20 Z", paint("cinnabar"), 2),
                                     label("尊享", 60, 20, 22, CREAM, 1.5)))
picture("ui/vip/claimed.png", emblems.seal("已领取", 150, 84, 32, -8))
picture("ui/vip/tick.png", widgets.tick_disc(44))
picture("ui/vip/bar.png", widgets.bar(494, 22, "friend"))
