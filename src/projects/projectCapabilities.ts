/** What the projects of a desktop client are for, in the order in which every list shows them. */
export const projectCapabilities = [
  "ai_compose",
  "digital_avatar",
  "avatar_reference",
  "intelligent_analysis",
  "matrix_publishing",
] as const;
export type ProjectCapability = (typeof projectCapabilities)[number];

export const capabilityNames: Record<ProjectCapability, string> = {
  ai_compose: "AI成片",
  digital_avatar: "分身成片",
  avatar_reference: "形象克隆",
  intelligent_analysis: "智能解析",
  matrix_publishing: "矩阵分发",
};
