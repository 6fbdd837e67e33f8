import {
  lyricsWritingProfile,
  type WritingProfile,
  writingProfileTable,
} from "@/writing/catalog/writingCatalog";
import { hiding, history } from "../../orders/offers";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { writeKind } from "./kinds";

const profiles = [lyricsWritingProfile, ...Object.values(writingProfileTable)].filter(
  (profile) => profile !== undefined,
);

const toolOf = ({ id, title }: WritingProfile): TextTool => ({
  profileId: id,
  title,
  write: (topic, seed, model) =>
    writeKind({ profileId: id, topic, seed, room: writers[model].room }),
});

export const writing = textFamily({
  path: "mobile/writing",
  tools: profiles.filter(({ otherSupport }) => [0, 4001].includes(otherSupport)).map(toolOf),
  offers: [history("requests"), hiding("history-hide")],
});
