interface TextFlow {
  store: { getState(): { form: { text: string } } };
  isLocked(): boolean;
  adopt(change: { text: string }): Promise<unknown>;
}

/** Takes a text that was made from what the form held then. False where that was changed since. */
export async function takeScript(flow: TextFlow, text: string, madeFrom: string): Promise<boolean> {
  const { form } = flow.store.getState();
  if (flow.isLocked()) return false;
  if (form.text === text) return true;
  if (form.text !== madeFrom) return false;
  await flow.adopt({ text });
  return true;
}
