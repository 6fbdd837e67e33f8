import { websiteOrigin } from "@/core/settings";

const code = /^[0-9a-f]{48}$/i;

/** The code of an invitation in what the user types, or in a link that carries it; nothing for what is none yet. */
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
