/*
 * Opens a browser WebSocket by way of the gateway; it is still connecting when the caller gets it.
 */
import type { Socket } from "./sockets";
import { throughGateway } from "./throughGateway";

export const openSocket = (address: string, protocols: string[]): Socket =>
  new WebSocket(throughGateway(address), protocols);
