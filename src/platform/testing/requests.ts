/*
 * Sends requests over the test network, where a status from 300 to 399 counts as a failure.
 */
import { createSend } from "../reply";
import { reachNetwork } from "./network";

export { ConnectionLost, type Reply, type RequestOptions } from "../reply";

export const send = createSend(async (address, options) => {
  const reply = await reachNetwork(new Request(address, options));
  if (reply.status >= 300 && reply.status < 400) throw new Error("redirected");
  return reply;
});
