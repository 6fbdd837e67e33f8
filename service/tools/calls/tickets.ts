import { randomBytes } from "node:crypto";

const life = 30_000;

/** Secrets that each let in once, and only soon. They are never stored. */
export function createTickets<Right>(now: () => number) {
  const tickets = new Map<string, { right: Right; expiresAt: number }>();

  function give(right: Right) {
    for (const [secret, { expiresAt }] of tickets) if (expiresAt <= now()) tickets.delete(secret);
    const secret = `ticket-${randomBytes(32).toString("base64url")}`;
    const expiresAt = now() + life;
    tickets.set(secret, { right, expiresAt });
    return { secret, expiresAt };
  }

  function take(secret: string): Right | undefined {
    const ticket = tickets.get(secret);
    tickets.delete(secret);
    return ticket && now() < ticket.expiresAt ? ticket.right : undefined;
  }

  return { give, take };
}
