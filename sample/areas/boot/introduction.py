"""The opening text, which scrolls up the screen where there is no film."""

from art import INK, rect, scenery
from packer import gbk_file, picture, screen

BACKGROUND = "background/introduction.jpg"

picture(BACKGROUND, scenery.city_wall().plus(rect(0, 0, 960, 640, INK + "C0")))

screen(f"""
11 sprite image={BACKGROUND}
8 walnut item "跳过" size=120,50 at=100%-80,45 on=IntroductionLayer::onMenuSkip
""")

gbk_file("brisan.txt", """\
汉室倾颓，群雄并起。

黄巾的烽烟未散，
董卓的铁骑已入洛阳。
诸侯各据州郡，
百姓流离失所。

乱世之中，
一座小城立于大江之畔。
城墙低矮，仓廪空虚，
却有一面不倒的旗。

筑城以安民，
列阵以破敌。
良将在野，只待明主。

主公，
天下大势，
就从这座城开始。
""")
