/*
 * Makes the flow of the muscle tool for one account and team: the general remake flow gets the
 * tool, its stores and its first form, and the result gains chooseSex.
 */
import { toolStores } from "@/paid/toolStores";
import { createRemakeFlow } from "../remake/remakeFlow";
import { type MuscleForm, readMuscleForm } from "./muscleForm";
import { muscleRecords, muscleRemake } from "./muscleTask";
import { muscleTool } from "./muscleTool";

interface MuscleScope {
  accountId: string;
  teamId: number;
}

export function createMuscleFlow({ accountId, teamId }: MuscleScope) {
  const { profileId, noun } = muscleTool;
  // Sex 1 with strength 1 is an existing row, so this form passes readMuscleForm before the user
  // has chosen anything.
  const firstForm: MuscleForm = { profileId, sex: 1, strengthId: 1, modelId: "" };
  const flow = createRemakeFlow(muscleRemake, {
    accountId,
    teamId,
    firstForm,
    stores: toolStores({
      name: "muscle",
      place: [accountId, teamId, profileId],
      noun,
      // The team is bound here because a form's source is checked against it.
      readForm: (form) => readMuscleForm(form, teamId),
      readReceipt: muscleRecords(teamId).readReceipt,
    }),
    choicesOf: ({ sex, strengthId }) => ({ sex, strengthId }),
    words: { noPhoto: "请添加照片" },
  });
  return {
    ...flow,
    /** A strength belongs to one sex, so another sex begins with its first. */
    chooseSex: (sex: MuscleForm["sex"]) => flow.edit({ sex, strengthId: 1 }),
  };
}

export type MuscleFlow = ReturnType<typeof createMuscleFlow>;
