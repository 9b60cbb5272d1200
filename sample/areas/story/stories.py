"""The dialogues. A line is "speaker：words"; speakers are names out of the roster."""

from itertools import count

from packer import row

from . import stage, tutorial

PROLOGUE, AFTER_OPENING, AFTER_FIRST_HERO = 0, 6, 160
TWO_SPEAKERS, ONE_SPEAKER, SLOW_TEXT, SCROLLING_TEXT = range(4)
_ids = count(1000)


def story(*lines, id=None, **cells):
    id = next(_ids) if id is None else id
    speakers, words = zip(*(line.split("：", 1) for line in lines))
    alone = len(set(speakers)) == 1
    row("story", id=id, mode=ONE_SPEAKER if alone else TWO_SPEAKERS, lineSpeaker=speakers, lineText=words,
        lineIcon=map(stage.figure if alone else stage.face, speakers), **cells)
    return id


def narration(words, mode, scene, id=None):
    id = next(_ids) if id is None else id
    row("story", id=id, mode=mode, frameStyle=stage.SCENES.index(scene), lineText0=words)
    return id


story("诸葛亮：恭喜主公得此良将！如今黄巾四起，百姓流离。", "诸葛亮：请主公即刻出征，先平了涿郡的贼兵。",
      id=AFTER_FIRST_HERO, nextGuide=tutorial.FIRST_STAGE)

# Told when the mission after that stage is offered, to begin a lesson.
LESSON_AFTER_STAGE = {
    0: story("诸葛亮：后面的敌人可没这么好对付，须得先让武将变强。", nextGuide=tutorial.STRENGTHENING),
    1: story("诸葛亮：两战两捷，主公该有自己的根基了。", nextGuide=tutorial.CITY),
}

story("诸葛亮：主公醒了？虎牢、长坂、赤壁，都是将来之事。", "诸葛亮：英雄尚未聚首，天下正待明主。敢问主公大名？",
      id=AFTER_OPENING, frameStyle=stage.SCENES.index("spring"))

# What is told before each fight of the introduction.
OPENING = (
    narration("东汉末年，朝纲崩坏，黄巾蜂起。\n\n董卓挟持天子，十八路诸侯会于虎牢关下。", SLOW_TEXT, "night", PROLOGUE),
    narration("十八年后，曹操挥师南下。\n\n长坂坡前，一骑当千。", SLOW_TEXT, "autumn"),
    narration("大江东去，浪淘尽，千古风流人物。\n\n八十万大军顺流而下，孙刘两家并肩而立。\n\n这一夜，东风起了。",
              SCROLLING_TEXT, "dusk"),
)

BEFORE_STAGE = {
    "涿郡起兵": story("黄巾兵：苍天已死，黄天当立！识相的留下钱粮！", "义勇兵：主公，乡亲们都跟着你。打吧！"),
    "大兴山": story("程远志：哪里来的乡勇，也敢挡我五万大军？", "义勇兵：插标卖首之徒，且看我家主公的手段！"),
    "广宗决战": story("张角：贫道替天行道，尔等何苦逆天？", "诸葛亮：你说救民，却教千里无人烟。今日便做个了断！"),
    "汜水关": story("华雄：十八路诸侯，竟没有一个能打的？", "曹操：将军且饮了这杯热酒，再去取他首级！"),
    "虎牢关": story("吕布：方天画戟在此，谁来送死？", "刘备：三姓家奴休走！备愿助主公一臂之力。"),
    "郿坞": story("董卓：郿坞存粮三十年，你们围得起吗？", "貂蝉：主公，西门的守军已被妾身支开了。"),
    "神亭岭": story("孙策：江东是我孙家的，想过岭，先问过这杆枪！", "诸葛亮：小霸王枪法了得，主公不可轻敌。"),
    "白门楼": story("吕布：我有赤兔马，渡水如平地，何惧之有！", "郭嘉：沂泗之水已决，他撑不过今日。"),
    "乌巢": story("曹操：袁军的粮草尽在乌巢。人衔枚，马勒口，随我放火！"),
    "官渡": story("袁绍：我四世三公，带甲七十万，岂会败给你？", "郭嘉：兵多而令不一，此战必胜。"),
    "长坂坡": story("张辽：前面便是当阳桥，一个也别放过去！", "赵云：常山赵子龙来助，谁也伤不得主公！"),
    "火烧赤壁": story("周瑜：万事俱备，只欠东风。", "诸葛亮：都督请看旗角——风来了。可以点火了！"),
}
AFTER_STAGE = {
    "涿郡起兵": story("诸葛亮：首战告捷！涿郡的百姓都在传颂主公的名字。"),
    "青州解围": story("诸葛亮：青州之围已解，主公的兵马越发精熟了。", nextGuide=tutorial.FIGHT_AGAIN),
    "广宗决战": story("诸葛亮：黄巾虽平，洛阳却传来消息，董卓带兵进京了。"),
    "郿坞": story("曹操：国贼已除，诸侯却各怀心思。这天下，才刚开始乱。"),
    "白门楼": story("郭嘉：中原已定。河北的袁绍，不会坐视主公壮大。"),
    "官渡": story("诸葛亮：北方尘埃落定，下一场大战必在长江。"),
    "华容道": story("曹操：胜负乃兵家常事，来日再会！", "诸葛亮：天下三分之势已成。主公，大业才刚刚开始。"),
}
