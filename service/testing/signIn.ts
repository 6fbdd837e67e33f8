import type { createService } from "../service";

type Service = ReturnType<typeof createService>;

export async function control(service: Service, path: string, body?: unknown) {
  const options = body ? { method: "POST", body: JSON.stringify(body) } : {};
  const reply = await service.request(`http://127.0.0.1/_local/${path}`, options);
  return reply.json();
}

/** A phone's plain way to the account service: a POST with a body, a GET without. */
export const caller =
  (service: Service, token = "") =>
  async (path: string, body?: object) => {
    const reply = await service.request(`https://account.tarvo.test/api/account/${path}`, {
      method: body ? "POST" : "GET",
      headers: token ? { Authorization: `Bearer ${token}` } : {},
      body: body && JSON.stringify(body),
    });
    return { status: reply.status, value: await reply.json() };
  };

/** Signs a number in and gives its token. */
export async function openSession(service: Service, phone: string): Promise<string> {
  const call = caller(service);
  await call("sms/send", { phone });
  const { code } = await control(service, `codes?phone=${phone}`);
  return (await call("sms/verify", { phone, code })).value.token;
}

export const signIn = async (service: Service, phone = "13800000001") =>
  caller(service, await openSession(service, phone));
