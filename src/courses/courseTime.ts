/** As players write it: "02:05", or "1:00:00". Empty for none. */
export function courseDuration(duration: number): string {
  const all = Number.isFinite(duration) ? Math.trunc(duration) : 0;
  if (all <= 0) return "";
  const two = (value: number) => String(value).padStart(2, "0");
  const hours = Math.floor(all / 3600);
  const rest = `${two(Math.floor(all / 60) % 60)}:${two(all % 60)}`;
  return hours > 0 ? `${hours}:${rest}` : rest;
}

/** Where to go on. At its very end a film would be over before it is seen. */
export function courseResumePosition(position: number, duration: number): number {
  if (!Number.isFinite(position) || position < 0) return 0;
  if (!Number.isFinite(duration) || duration <= 0) return position;
  return Math.min(position, Math.max(0, duration - 0.05));
}
