/** The studio's door: all that others know of it. They order a job and get a file. */
/** Whether an act plays on a photo as it is. */
export { showsPhoto } from "./dancing/acts";
export { createEasel, type Painter } from "./easel";
/** How clothes are cut, by their names. */
export { patterns } from "./fashion/patterns";
export { ffmpeg, ffprobe } from "./ffmpeg";
export { demandChange, happeningsIn } from "./films/photos/happenings";
export { partsFor, unplayable } from "./films/playing/unplayable";
export { type Part, secondsToFill, secondsToTell } from "./films/scripts/outline";
/** How all of them read Chinese: wishes, the people of a story, and what nobody can draw or play. */
export { readStory, type Story } from "./films/story";
export { fileType, type Job, type JobOf } from "./jobs";
export { openStudio } from "./openStudio";
export { undrawnOn } from "./pages/posterWords";
export type { Refusal } from "./picture/possible";
export { type Readings, readings } from "./readings";
export { Impossible } from "./refusal";
/** What a wish for a room names that won't be there. */
export { missingIn as unfurnished } from "./retouching/decors";
export type { Change } from "./retouching/retouch";
export { unplayedIn } from "./sounds/music/named";
export { unheardIn } from "./sounds/music/nature";
export { spellNumbers } from "./sounds/speech/numbers";
export { toChinese as nameInChinese } from "./translating/chinese";
export { prepareDictionary } from "./translating/dictionary";
export { toEnglish as nameInEnglish } from "./translating/english";
export { cut, type Piece } from "./words/cut";
export { listsIn } from "./words/lists";
export type { Kind } from "./words/meanings";
export { isNameShaped, namesIn } from "./words/names";
export { nounIn } from "./words/noun";
/** Learns from examples what the parts of a text are there for. */
export { createPartReader } from "./words/partReader";
export { canSpeak, createPeople, type Role } from "./words/people";
export { readWish, type Telling, type Word } from "./words/readWish";
export { isOldTimes } from "./words/seen";
