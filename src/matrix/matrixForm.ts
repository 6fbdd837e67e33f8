import { type MatrixInput, matrixInput } from "./matrixInput";
import { type MatrixPlatform, platformRules } from "./matrixPlatforms";

/** What is to be published where, as it is being chosen and typed. */
export interface MatrixForm {
  projectId: string;
  publishPlatform: MatrixPlatform;
  /** In the order chosen. */
  assetIds: string[];
  publishAccountIds: string[];
  publishTitle: string;
  publishDescription: string;
  /** As typed, with commas between. */
  topics: string;
  publishShortTitle: string;
  publishDeclaration: string;
  publishSchedule: string;
  publishAllowDownload: boolean;
}

export const firstForm: MatrixForm = {
  projectId: "",
  publishPlatform: "douyin",
  assetIds: [],
  publishAccountIds: [],
  publishTitle: "",
  publishDescription: "",
  topics: "",
  publishShortTitle: "",
  publishDeclaration: "",
  publishSchedule: "",
  publishAllowDownload: true,
};

export function formOf({ projectId, assetIds, parameters }: MatrixInput): MatrixForm {
  const { publishTags, publishAllowDownload = true, ...fields } = parameters;
  return { projectId, assetIds, ...fields, publishAllowDownload, topics: publishTags.join("，") };
}

/** Refuses a form in the words of the rule that it breaks. */
export function inputOf({ projectId, assetIds, topics, ...fields }: MatrixForm): MatrixInput {
  const { publishAllowDownload, ...parameters } = fields;
  // Chinese keyboards give a blank for the "T", and a wide colon.
  const publishSchedule = fields.publishSchedule.trim().replace(/\s+/, "T").replace("：", ":");
  const publishTags = topics
    .split(/[,，]/)
    .map((topic) => topic.trim())
    .filter((topic) => topic !== "");
  return matrixInput({
    capabilityId: "matrix_publishing",
    projectId,
    assetIds,
    parameters: {
      ...parameters,
      publishSchedule,
      publishTags,
      ...(platformRules[fields.publishPlatform].asksDownload && { publishAllowDownload }),
    },
  });
}

/** Accounts and declarations belong to one platform, and so do the kinds of texts. */
export const onPlatform = (publishPlatform: MatrixPlatform): Partial<MatrixForm> => ({
  publishPlatform,
  publishAccountIds: [],
  publishDeclaration: "",
  publishShortTitle: "",
  ...(platformRules[publishPlatform].hasShortTitle && { publishDescription: "" }),
});

/** How many can be chosen. */
export const most = { assetIds: 20, publishAccountIds: 5 };
