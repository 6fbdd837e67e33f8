/** Every text is written by one of these. */
export const textModels = ["qwen-plus", "deepseek-v4-flash", "deepseek-v4-pro"] as const;
