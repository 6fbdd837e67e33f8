/** A time as people read it, whether it came as milliseconds or as text. Nothing for none. */
export function timeText(time: number | string | null | undefined): string | undefined {
  if (!time) return undefined;
  // Some phones read a date with a time only in its standard form.
  const date = new Date(typeof time === "string" ? time.replace(/^(\S+) (\S+)$/, "$1T$2") : time);
  return Number.isNaN(date.getTime()) ? undefined : date.toLocaleString("zh-CN", form);
}

const form = {
  year: "numeric",
  month: "numeric",
  day: "numeric",
  hour: "2-digit",
  minute: "2-digit",
} as const;
