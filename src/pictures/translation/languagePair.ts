import { useState } from "react";
import {
  type TranslationLanguage,
  type TranslationMode,
  translationLanguageCatalog,
} from "./translationLanguages";

export type Side = "from" | "to";
type Ids = Record<Side, number>;

/** Who speaks, and who is to understand. */
export interface LanguagePair {
  /** All languages of the mode. */
  languages: TranslationLanguage[];
  from: TranslationLanguage;
  to: TranslationLanguage;
  /** What has to be found out first has no way back. */
  canSwap: boolean;
  /** An order keeps the languages that it was made with. */
  isLocked?: boolean;
  choose(side: Side, id: number): void;
  swap(): void;
}

const { profiles } = translationLanguageCatalog;

/** An id of another mode stands for its first language. */
const languageOf = (mode: TranslationMode, id: number): TranslationLanguage => {
  const [first, ...others] = profiles[mode];
  const found = others.find((language) => language.id === id) ?? first;
  if (!found) throw new Error(`no languages for ${mode}`);
  return found;
};

export function languagePair(mode: TranslationMode, ids: Ids, take: (ids: Ids) => void) {
  const from = languageOf(mode, ids.from);
  const canSwap = from.code !== "auto";
  return {
    languages: profiles[mode],
    from,
    to: languageOf(mode, ids.to),
    canSwap,
    choose: (side: Side, id: number) => take({ ...ids, [side]: id }),
    swap: () => canSwap && take({ from: ids.to, to: ids.from }),
  };
}

const idOf = (mode: TranslationMode, code: string) =>
  profiles[mode].find((language) => language.code === code)?.id ?? 0;
const usual = (mode: TranslationMode): Ids => ({ from: idOf(mode, "zh"), to: idOf(mode, "en") });

/** For the modes whose languages nothing but the page has to know. */
export function useSpokenPairs(onChange: () => void) {
  const [ids, setIds] = useState({ 335: usual(335), 337: usual(337) });
  return (mode: keyof typeof ids): LanguagePair =>
    languagePair(mode, ids[mode], (chosen) => {
      setIds({ ...ids, [mode]: chosen });
      onChange();
    });
}
