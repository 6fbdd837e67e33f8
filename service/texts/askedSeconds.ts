/** How long something is to take, where the user says so: "80秒", "1分30秒", "两分半". "610分" is a score. */
export function askedSeconds(text: string): number | undefined {
  const [whole, count = "", half, rest = 0] =
    /(?<![\d.]|[要需用]|不到|才|仅需|[熬煮炖蒸烤泡焖腌晾煎炸醒置酵藏放等坐量站躺停敷捂练走跑睡用](?:上|够|了)?)([\d.]+|[一两二三四五])分(?:钟(?![送内到就搞学做出上])|(?=半|\d+秒))(半)?(?:(\d+)秒)?/.exec(
      text,
    ) ?? [];
  if (!whole) return Number(/(\d+)\s*(?:秒|s\b)/i.exec(text)?.[1]) || undefined;
  const minutes = "一两三四五".indexOf(count.replace("二", "两")) + 1 || Number(count);
  return minutes * 60 + (half ? 30 : 0) + Number(rest);
}
