import { createHmac, randomBytes, scrypt, timingSafeEqual } from "node:crypto";
import { promisify } from "node:util";

const derive = promisify<string, string, number, Buffer>(scrypt);

/** A PIN as it is kept: it can be compared, but not read. */
export async function hashPin(pin: string): Promise<string> {
  const salt = randomBytes(16).toString("hex");
  return `${salt}:${(await derive(pin, salt, 32)).toString("hex")}`;
}

export async function isPin(pin: string, kept: string): Promise<boolean> {
  const [salt = "", hash = ""] = kept.split(":");
  return timingSafeEqual(await derive(pin, salt, 32), Buffer.from(hash, "hex"));
}

/** What a browser gets for the right PIN. Another PIN ends it. */
export const passOf = (kept: string, code: string) =>
  createHmac("sha256", kept).update(code).digest("hex");
