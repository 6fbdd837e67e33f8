import { demand } from "@/core/records";

const values = (names: string, first = 1) =>
  names.split(" ").map((name, index) => ({ val: index + first, name }));

const entry = (id: number, code: string, name: string, value: { val: number; name: string }[]) => ({
  id,
  code,
  name,
  value,
  enable: 1,
});

/** Markets, languages, and what an actor can look like. */
export const lumoDictionary = {
  data: [
    entry(1, "target_market", "目标市场", values("中国 北美 欧洲 日本 韩国 东南亚 巴西")),
    entry(
      2,
      "target_lang",
      "目标语言",
      values("中文 英文 日语 韩语 西班牙语 葡萄牙语 泰语 马来语 纯音乐无口播"),
    ),
    entry(5, "age_group", "年龄段", values("青少年 青年 中年 成熟")),
    entry(6, "gender", "性别", [...values("男 女", 0), { val: 3, name: "不限" }]),
    entry(7, "race", "人种", values("欧洲白人 亚裔 拉丁裔 中东 南亚 混血", 0)),
    entry(8, "body_shape", "体形", values("纤细 标准 健美 微胖", 0)),
  ],
};

interface LumoLocaleOption {
  value: string;
  name: string;
}

function optionsOf(code: string): LumoLocaleOption[] {
  const [found, ...others] = lumoDictionary.data.filter(
    (row) => row.code === code && row.enable === 1,
  );
  demand(found?.value.length && others.length === 0, "Lumo原市场或语言字典不完整");
  const options = found.value.map(({ val, name }) => ({ value: String(val), name }));
  const isValid =
    new Set(options.map(({ value }) => value)).size === options.length &&
    options.every(({ value, name }) => /^[0-9]+$/.test(value) && name !== "");
  demand(isValid, "Lumo原市场或语言编号重复或无效");
  return options;
}

/** What a film can be made for. */
export const lumoReplicaLocaleOptions = {
  markets: optionsOf("target_market"),
  languages: optionsOf("target_lang"),
};

/** Languages by their numbers in the dictionary; with the last one a film has music only. */
export const languageIds = { chinese: "1", english: "2", none: "9" } as const;
