import { websiteOrigin } from "@/core/settings";

const code = /^[0-9a-f]{48}$/i;

/** Gives the code of an invitation, from what the user has typed or from a link that carries it. */
export function mobileTeamCode(text: string): string {
  const found = typedTeamCode(text);
  if (!found) throw new Error("请使用48位团队邀请码或Tarvo正式邀请链接");
  return found;
}

/** The same while the user still types: nothing for what is no code yet. */
export function typedTeamCode(text: string): string | undefined {
  const given = text.trim();
  const found = code.test(given) ? given : codeOfLink(given);
  return found && code.test(found) ? found.toLowerCase() : undefined;
}

function codeOfLink(address: string): string | undefined {
  const { origin, username, password, pathname, hash, searchParams } = readLink(address) ?? {};
  const isOurs = origin === websiteOrigin && !username && !password && !hash;
  const [only, ...others] = searchParams ?? [];
  const carriesCode = only?.[0] === "code" && others.length === 0;
  return isOurs && pathname === "/team-join" && carriesCode ? only[1] : undefined;
}

function readLink(address: string): Partial<URL> | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}
