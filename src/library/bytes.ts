const megabyte = 1024 * 1024;

/** A size as people read it. */
export function bytes(count: number): string {
  if (count >= 1024 * megabyte) return `${(count / 1024 / megabyte).toFixed(2)} GB`;
  if (count >= megabyte) return `${(count / megabyte).toFixed(1)} MB`;
  return `${Math.ceil(count / 1024)} KB`;
}
