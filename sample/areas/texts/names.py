"""The parts of random character names, and the words that players may not write."""

from packer import row

NAMES = {
    "surname": "赵 钱 孙 李 周 吴 郑 王 冯 陈 卫 蒋 沈 韩 杨 朱 秦 许 何 吕 张 孔 曹 严 华 魏 陶 姜 谢 苏 潘 范 鲁 "
               "马 袁 柳 司马 诸葛 夏侯 公孙 皇甫 上官 欧阳 慕容 东方 令狐",
    "maleName": "子龙 伯符 文远 公瑾 元直 奉孝 士元 仲达 孟起 汉升 兴霸 子义 伯约 幼平 长风 云飞 天佑 破军 定国 怀远 "
                "承志 凌霄 靖 毅 霆 骁 岳 峥 翊 昭",
    "femaleName": "婉儿 月英 文姬 尚香 若兰 清韵 芷柔 梦瑶 语嫣 紫萱 凝霜 采薇 青鸾 红袖 飞燕 静姝 灵犀 映雪 听荷 疏影 "
                  "如烟 宓 婵 瑛 璇 绮 岚 菱 姝 黛",
}
for table, names in NAMES.items():
    for id, name in enumerate(names.split()):
        row(table, id=id, name=name)

IN_NAMES, WHOLE_TEXT = 2, 2
FILTERS = [dict(word=word) for word in "混蛋 白痴 滚蛋 外挂 代练 卖号".split()]
FILTERS += [dict(word=word, mask=IN_NAMES) for word in "管理员 客服 官方".split()]
FILTERS += [dict(word=word, mask=IN_NAMES, matchKind=WHOLE_TEXT) for word in ("系统", "GM")]
for id, cells in enumerate(FILTERS):
    row("wordFilter", id=id, **cells)
