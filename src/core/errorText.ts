/** What a person reads of a failure. */
export const errorText = (error: unknown, fallback = "连接失败，请重试") =>
  (error instanceof Error && error.message) || fallback;
