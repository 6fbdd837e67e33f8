/*
 * Checks an unknown value and gives it back as a typed portrait form. Extra keys are refused, and
 * a photo, if there is one, is checked against the team by remakeFile.
 */
import * as v from "valibot";
import { label, readBy, reader, wholeNumber } from "@/core/records";
import { remakeFile } from "../remake/remakeTool";
import { portraitStyles } from "./portraitStyles";
import { portraitTool } from "./portraitTool";

const { profileId, noun } = portraitTool;

/**
 * 0 passes as nothing chosen yet; 140024 passes as a listed style, while 140099 is refused.
 */
const isStyle = (id: number) => id === 0 || portraitStyles.some((row) => row.id === id);

/** The choices of the user; the template is 0 until there is one. */
export const readPortraitForm = (value: unknown, teamId: number) =>
  reader(
    v.strictObject({
      profileId: v.literal(profileId),
      modelId: v.union([v.literal(""), label()]),
      templateId: v.pipe(wholeNumber(), v.check(isStyle)),
      source: v.optional(readBy((file) => remakeFile(file, teamId, noun))),
    }),
    "写真原照片或模板配置记录无效",
  )(value);

export type PortraitForm = ReturnType<typeof readPortraitForm>;
