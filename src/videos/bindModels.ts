interface FormTask<Form> {
  store: {
    getState(): { ready: boolean; form: Form; quote?: object; receipt?: object };
    setState(change: { form: Form }): void;
  };
  open(): Promise<unknown>;
}

interface Models<Form> {
  load(): Promise<unknown>;
  /** Gives a form the model that suits it. */
  bind(form: Form): Form;
  onFailure(error: unknown): void;
}

/** Opens a form while its models are read, and gives it one as soon as they are known. */
export function bindModels<Form>(task: FormTask<Form>, { load, bind, onFailure }: Models<Form>) {
  const { getState, setState } = task.store;

  /** Not an edit: a price that is being fetched stays good. */
  function bindModel() {
    const { form, quote, receipt } = getState();
    if (!quote && !receipt) setState({ form: bind(form) });
  }

  async function open() {
    const listing = load();
    // A pending film needs no models, so then it does not matter whether they could be read.
    listing.catch(() => {});
    await task.open();
    const { ready, receipt } = getState();
    if (ready && !receipt) await listing.then(bindModel, onFailure);
  }

  return { bindModel, open };
}
