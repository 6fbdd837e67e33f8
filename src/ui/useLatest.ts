import { useEffect, useState } from "react";
import { createStore } from "zustand/vanilla";

/** Lets what is made once, like a flow, see a value that changes: gives it as it is at the moment. */
export function useLatest<Value>(value: Value): () => Value {
  const [latest] = useState(() => createStore(() => ({ value })));
  useEffect(() => latest.setState({ value }), [latest, value]);
  return () => latest.getState().value;
}
