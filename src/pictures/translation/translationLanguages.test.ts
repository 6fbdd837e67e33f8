import { photoTranslationLanguages, translationLanguageCatalog } from "./translationLanguages";
import {
  defaultPhotoTranslationOptions,
  photoTranslationDescription,
  readPhotoTranslationOptions,
} from "./translationOptions";

const { profiles } = translationLanguageCatalog;

test.each([
  [335, 45, "ABDEFGHJKLMNPRSTWXYZ"],
  [336, 26, "ABDEFHLMPRTXYZ"],
  [337, 2, "YZ"],
] as const)(
  "the languages of %s are told apart and found by their letters",
  (mode, count, letters) => {
    const rows = profiles[mode];
    expect([
      rows,
      new Set(rows.map(({ id }) => id)),
      new Set(rows.map(({ code }) => code)),
    ]).toEqual([
      expect.objectContaining({ length: count }),
      expect.objectContaining({ size: count }),
      expect.objectContaining({ size: count }),
    ]);
    expect([...new Set(rows.map(({ initials }) => initials))].sort().join("")).toBe(letters);
    const silent = rows.filter(
      ({ tips, operationTips, content }) => !(tips && operationTips && content),
    );
    expect(silent.map(({ code }) => code)).toEqual(mode === 336 ? ["auto"] : []);
  },
);

test("photos are translated between the languages that orders can name", () => {
  const { languages } = photoTranslationLanguages;
  expect(profiles[336].map(({ id, title, code }) => ({ id, title, code }))).toEqual(languages);
  expect(languages.at(-1)).toEqual({ id: 1018333, title: "匈牙利语", code: "hu" });
  expect(photoTranslationDescription(defaultPhotoTranslationOptions())).toBe(
    "原拍照翻译源语言：中文（zh）\n原目标语言：英语（en）",
  );
});

const foreign = "源语言或目标语言不属于原拍照翻译列表";
test.each<[string, object]>([
  ["请核对原拍照翻译的语言选择", { sourceLanguageId: 1018309 }],
  ["请核对原拍照翻译的语言选择", { sourceLanguageId: 1018309, targetLanguageId: 1018310, more: 1 }],
  [foreign, { sourceLanguageId: 1018309, targetLanguageId: 1018308 }],
  [foreign, { sourceLanguageId: "1018309", targetLanguageId: 1018310 }],
  [foreign, { sourceLanguageId: 1018309, targetLanguageId: 1018334 }],
  ["请选择不同的源语言和目标语言", { sourceLanguageId: 1018309, targetLanguageId: 1018309 }],
])("a pair of languages is refused: %s", (message, options) => {
  expect(() => readPhotoTranslationOptions(options)).toThrow(message);
});
