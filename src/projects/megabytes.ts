/** How large a project is, as its sheets say it. */
export const megabytes = (bytes: number) => (bytes / 1024 ** 2).toFixed(2);
