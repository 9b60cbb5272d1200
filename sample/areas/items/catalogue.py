"""How items, bundles of them and awards are written down. A bundle maps item ids to counts."""

from art import Drawing
from packer import picture, row

CARRY, STORE, HERO, HERO_USED, EQUIP, PIECE = range(6)
COMMON, FORMULA, GIFT, WEAPON, ARMOR, ASSIST, HERO_CARD, SOUL = 0, 100, 500, 1001, 1002, 1003, 10000, 20000
ALL_GIVEN = 10000
MARKET_MARKUP = 4

_bags = {}


def item_icon(id):
    return f"ui/icon/item/{id}.png"


def item(id, name, drawing, description, bag=CARRY, price=0, gold=0, **cells):
    """An item that sells for `price` silver; the black market asks `gold` for it, or else a multiple of the price.

    `drawing` may also be the path of a picture that exists.
    """
    if isinstance(drawing, Drawing):
        picture(item_icon(id), drawing)
        drawing = item_icon(id)
    _bags[id] = bag
    defaults = dict(bagMask=id if bag < 0 else 1 << bag, stackMax=1 if bag in (HERO, EQUIP) else 999, sellPrice=price,
                    marketCurrency=gold > 0, marketPrice=gold or MARKET_MARKUP * price)
    row("item", id=id, name=name, description=description, icon=drawing, bag=bag, **(defaults | cells))


def gift(id, name, drawing, description, bundle, weights=None, **cells):
    """An item that opens into all of `bundle`, or with `weights` into one of its entries. These come first.

    Each "{}" in the description tells the next of the bundle's amounts.
    """
    bags = {_bags[each] for each in bundle if _bags[each] >= 0}
    item(id, name, drawing, description.format(*bundle.values()), type=GIFT, linkId=id,
         giftBagMask=sum(1 << bag for bag in bags), **cells)
    row("giftContents", id=id, allGiven=0 if weights else ALL_GIVEN, entryItem=bundle.keys(),
        entryCount=bundle.values(), entryWeight=weights or [])


def award(id, bundle, **cells):
    row("award", id=id, awardItem=bundle.keys(), awardCount=bundle.values(), **cells)
    return id


def rounded(amount):
    """To two leading digits, as prices are quoted."""
    return int(float(f"{amount:.2g}"))
