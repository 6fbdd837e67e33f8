/** A call that passed its deadline, or was cancelled before it began. */
export class RequestAborted extends Error {}

/**
 * Gives the operation a signal that ends with the deadline or with the outer signal. Only the
 * deadline ends the call by itself: after an outer abort the operation fails in its own way.
 */
export async function withRequestDeadline<T>(
  operation: (signal: AbortSignal) => Promise<T>,
  deadline: number,
  outer?: AbortSignal,
): Promise<T> {
  if (outer?.aborted) throw new RequestAborted("请求已取消");
  const inner = new AbortController();
  const cancel = () => inner.abort();
  outer?.addEventListener("abort", cancel, { once: true });
  let timer: ReturnType<typeof setTimeout> | undefined;
  const passed = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new RequestAborted("连接超时，请核对原操作后重试"));
      inner.abort();
    }, deadline);
  });
  try {
    return await Promise.race([Promise.resolve(inner.signal).then(operation), passed]);
  } finally {
    clearTimeout(timer);
    outer?.removeEventListener("abort", cancel);
  }
}
