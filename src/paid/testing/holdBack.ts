import type { Device } from "@/platform/testing/device";

/** Loses the requests to this operation. Gives what lets them arrive after all. */
export function holdBack(device: Device, operation: string) {
  const { network } = device;
  const late: Request[] = [];
  device.network = (request) => {
    if (!request.url.endsWith(operation)) return network(request);
    late.push(request);
    throw new Error("lost");
  };
  return async () => {
    for (const request of late) await network(request);
  };
}
