import type { MatrixPlatform } from "../matrixPlatforms";

export const uuidOf = (number: number) =>
  `00000000-0000-4000-8000-${String(number).padStart(12, "0")}`;

/** A publishing that every platform takes. */
export const sampleInput = (
  publishPlatform: MatrixPlatform,
  parameters: object = {},
  videos = 4,
) => ({
  capabilityId: "matrix_publishing",
  projectId: "project-1",
  assetIds: Array.from({ length: videos }, (_, place) => uuidOf(place + 1)),
  parameters: {
    publishPlatform,
    publishAccountIds: ["11", "12", "13"],
    publishTitle: "新品上市",
    publishTags: ["新品"],
    publishDeclaration: "",
    ...(publishPlatform === "tencent" && { publishShortTitle: "新品上市第一天" }),
    ...parameters,
  },
});

export const sampleItem = (place: number, change: object = {}) => ({
  id: String(place + 1),
  assetId: uuidOf(place + 1),
  accountId: ["11", "12", "13"][place % 3],
  platform: "douyin",
  status: "failed",
  message: "",
  attempt: 1,
  ...change,
});

export const sampleTask = (
  change: object = {},
  items = [0, 1, 2, 3].map((place) => sampleItem(place)),
) => ({
  teamId: 7,
  requestId: uuidOf(100),
  draftRequestId: uuidOf(101),
  projectId: "project-1",
  input: sampleInput("douyin"),
  title: "",
  status: "partial",
  message: "",
  stopRequested: false,
  retryReady: true,
  items,
  createdAt: 1,
  controlVersion: 1,
  batchId: 1,
  ...change,
});
