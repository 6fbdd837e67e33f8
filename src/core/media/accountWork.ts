/** Knows what runs for each account, so that its erasure can end that and wait for it. */
export function createAccountWork() {
  const erasing = new Set<string>();
  const running = new Map<Promise<unknown>, { accountId: string; cancel?(): void }>();
  const of = (accountId: string) =>
    [...running].filter(([, owner]) => owner.accountId === accountId);
  return {
    isErasing: (accountId: string) => erasing.has(accountId),
    isBusy: (accountId: string) => of(accountId).length > 0,
    async run<T>(accountId: string, step: () => Promise<T>, cancel?: () => void): Promise<T> {
      const result = step();
      running.set(result, { accountId, cancel });
      try {
        return await result;
      } finally {
        running.delete(result);
      }
    },
    async endAll(accountId: string) {
      erasing.add(accountId);
      const ending = of(accountId);
      for (const [, { cancel }] of ending) {
        try {
          cancel?.();
        } catch {
          // The erasure waits for the work's end all the same.
        }
      }
      await Promise.allSettled(ending.map(([result]) => result));
    },
  };
}
