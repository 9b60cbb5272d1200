"""Hero cards, the souls that compose them, where both are found, and the cards that only give experience."""

from art import goods
from packer import row

from ..campaign.stages import CHAPTERS
from ..heroes import portraits
from ..heroes.heroes import FRIEND_SIDE, card_id, colour, enemy_id, evolutions, hero_row
from ..heroes.roster import HEROES, SPARRING_PARTNERS
from . import ids
from .catalogue import HERO, HERO_CARD, HERO_USED, PIECE, SOUL, item
from .lives import LIVES

HIGHEST_QUALITY = 5
FACTIONS = ("魏国", "蜀国", "吴国", "群雄")
# By grade; lower grades have no souls.
SOULS_NEEDED = {2: 20, 3: 50}
SOUL_COLOURS = {2: "#4FB4F2", 3: "#D07BEE"}
CARD_GOLD = (0, 80, 400, 1500)
BOSS = "南蛮战象"
STAGES = [stage for chapter in CHAPTERS for stage in chapter.stages]


def card(id, name, description, **cells):
    item(id, name, portraits.face(name), description, bag=HERO, bagMask=1 << HERO | 1 << HERO_USED, type=HERO_CARD,
         linkId=id, **cells)


def found_in(hero):
    """The stages that drop the hero's card or soul: those that he fights in, else one by his grade."""
    met = [id for id, stage in enumerate(STAGES)
           if hero.name in f"{stage.leaders} {stage.troops} {stage.allies}".split()]
    return met or [min(6 * hero.grade + hero.number % 12, len(STAGES) - 1)]


def add_cards(hero):
    first = card_id(hero.name)
    row("dropList", id=first, stage=found_in(hero))
    for evolution in evolutions(hero):
        card(card_id(hero.name, evolution), hero.name, LIVES[hero.name],
             quality=min(colour(hero) + 1 + evolution // 2, HIGHEST_QUALITY), price=100 * (hero.grade + 1) ** 2,
             gold=CARD_GOLD[hero.grade], dropList=first)
    if hero.grade in SOULS_NEEDED:
        soul(ids.soul_of(first), f"{hero.name}之魂", portraits.head(hero.name), hero.grade,
             f"集齐{SOULS_NEEDED[hero.grade]}个，即可召来{hero.name}。", linkId=first,
             piecesNeeded=SOULS_NEEDED[hero.grade], dropList=first)


def soul(id, name, face, grade, description, **cells):
    item(id, name, goods.soul(face, SOUL_COLOURS[grade]), description, bag=PIECE, type=SOUL, quality=grade + 1,
         price=100 * grade, gold=CARD_GOLD[grade] // SOULS_NEEDED[grade], **cells)


def cards_of(grade, faction=None):
    return [card_id(hero.name) for hero in HEROES if hero.grade == grade and faction in (None, hero.faction)]


for each in HEROES:
    add_cards(each)
card(enemy_id(BOSS), BOSS, "披甲的巨象，需要天下英雄合力才能击退。", quality=HIGHEST_QUALITY)
soul(ids.BLUE_SOUL, "蓝色万能武魂", goods.medal("魂", "indigo"), 2, "合成蓝色武将时，可以顶替任何武魂。")
soul(ids.VIOLET_SOUL, "紫色万能武魂", goods.medal("魂", "cinnabar"), 3, "合成紫色武将时，可以顶替任何武魂。")

# For each sparring partner: the experience that he gives, and the stages that leave him behind.
SPARRING = ((100, range(1, 14)), (500, range(8, 30)), (2000, (17, 23, 27, 28, 29)), (8000, ()))
for partner, (experience, stages) in zip(SPARRING_PARTNERS, SPARRING):
    hero_row(partner, partner.number, FRIEND_SIDE, feedExp=experience)
    row("dropList", id=partner.number, stage=stages)
    card(partner.number, partner.name, f"用于强化武将，可得{experience}点经验。", quality=partner.grade + 1,
         price=experience // 2, dropList=partner.number)

FIRST_CHOICES = ("关羽", "张辽", "孙策")
for constant, name in zip(("kFirstStartingHero", "kSecondStartingHero", "kThirdStartingHero"), FIRST_CHOICES):
    row("constant", id=constant, value=card_id(name))
