/** The app and the service speak Chinese; what a library says is not for users. */
const isForUsers = (message: string) =>
  /^[\u3000-\u9fff\uff00-\uffef“]|[\u3000-\u9fff\uff00-\uffef”]$/.test(message);

/** What a person reads of a failure. */
export const errorText = (error: unknown, fallback = "连接失败，请重试") =>
  error instanceof Error && isForUsers(error.message) ? error.message : fallback;
