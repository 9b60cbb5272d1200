"""The words of screens and layouts. A style stands for options or other styles; later words win."""

CLICK = 3

COLOURS = {
    "ink": "#2E1100", "body": "#55251D", "caption": "#7A4C22", "stress": "#A3281A", "cream": "#FFF6DC",
    "gold": "#FFDF8C", "light": "#FFE7B0", "white": "#FFFFFF", "green": "#2C7A26", "ready": "#4CB36A",
    "friend": "#F2C230", "enemy": "#E23B22", "off": "#8E857A",
}

ANCHORS = {
    "center": (0.5, 0.5), "left": (0, 0.5), "right": (1, 0.5), "top": (0.5, 1), "bottom": (0.5, 0),
    "top-left": (0, 1), "top-right": (1, 1), "bottom-left": (0, 0), "bottom-right": (1, 0),
}

DEFAULTS = {
    "text": "", "at": ((0.5, 0), (0.5, 0)), "anchor": ANCHORS["center"], "scale": 1, "font": 24,
    "color": (255, 255, 255), "outline": (0, 0, 0, 0), "align": 1, "valign": 1, "sound": -1, "flow": 0,
}

STYLES = {
    # Kinds of node. After another style they keep its look: "panel sprite", "cinnabar item".
    "sprite": "kind=sprite",
    "slice": "kind=slice",
    "label": "kind=label",
    "button": f"kind=button sound={CLICK}",
    "item": f"kind=item sound={CLICK}",
    "text-item": f"kind=text-item sound={CLICK}",
    "place": "kind=place",
    "rich": "kind=rich font=20",
    "field": "kind=field font=22 color=body align=left",
    "input": "kind=input image=input font=22 color=body align=left",
    "toggle": f"kind=toggle image=toggle_on pressed=toggle_off sound={CLICK}",
    "digits": "kind=digits image=Number/Number-20.fnt color=own",

    # Grounds.
    "panel": "slice image=panel",
    "tray": "slice image=tray",
    "inset": "slice image=inset",
    "row": "slice image=row",
    "chosen": "slice image=row_chosen",
    "pill": "slice image=pill",
    "strip": "slice image=strip",
    "veil": "slice image=veil",
    "shade": "slice image=shade size=960,640",
    "gloom": "shade image=gloom",
    "rule": "slice image=rule",
    "trough": "slice image=trough",
    "plaque": "slice image=plaque size=240,56 at=50%,100%-6 font=28 color=gold outline=ink,2",

    # Buttons: cinnabar is a page's one main action, walnut is every other.
    "lettered": "font=24 color=cream outline=ink,2",
    "cinnabar": "button lettered image=cinnabar pressed=cinnabar_down disabled=dim size=160,58",
    "walnut": "button lettered image=walnut pressed=walnut_down disabled=dim size=160,58",
    "tab": "button lettered image=tab_off pressed=tab_on size=130,48",
    "close": "button image=close pressed=close_down size=52,52 at=100%-16,100%-14",
    "back": "button image=back pressed=back_down size=52,52",
    "plus": "button image=plus pressed=plus_down size=52,52",
    "minus": "button image=minus pressed=minus_down size=52,52",
    "check": "toggle image=check_on pressed=check_off",

    # Text: on paper, on lacquer ("light", "gold"), over the world.
    "body": "label font=22 color=body",
    "caption": "label font=20 color=caption",
    "stress": "label font=22 color=stress",
    "heading": "label font=28 color=gold outline=ink,2",
    "light": "label font=20 color=light",
    "gold": "label font=22 color=gold",
    "world": "label font=22 color=cream outline=ink,3",

    # Placing.
    "left": "anchor=left align=left",
    "right": "anchor=right align=right",
    "paragraph": "anchor=top-left align=left valign=top",
    "origin": "at=0,0 anchor=bottom-left",
}
