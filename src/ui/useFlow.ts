import { useEffect, useState } from "react";

interface OpenFlow {
  open(): unknown;
  close(): void;
}

/** Makes a flow once and keeps it open for as long as its screen is there. */
export function useFlow<Flow extends OpenFlow>(create: () => Flow): Flow {
  const [flow] = useState(create);
  useEffect(() => {
    flow.open();
    return flow.close;
  }, [flow]);
  return flow;
}
