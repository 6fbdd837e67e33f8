import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createSteps } from "@/core/flow/steps";
import { request } from "@/core/net/accountClient";
import { type AccountProfile, checkProfile } from "../accountProfile";

interface SettingsState {
  profile?: AccountProfile;
  /** What stands in the nickname field. */
  name: string;
}

/** The account's profile as the settings show and change it. The account id is empty for guests. */
export function createSettingsFlow(accountId: string) {
  const store = createStore<SettingsState>(() => ({ name: "" }));
  const steps = createSteps("保存失败");
  let isOpen = true;

  function take(value: unknown): AccountProfile {
    const profile = checkProfile(value, accountId);
    store.setState({ profile });
    return profile;
  }

  const readAgain = async () => take((await request("mobile/profile")).value);

  async function open() {
    isOpen = true;
    if (!accountId) return;
    try {
      const { name } = await readAgain();
      store.setState({ name });
    } catch (error) {
      steps.setError(error);
    }
  }

  function close() {
    isOpen = false;
  }

  /** Gives whether the settings can move on from the saved profile. */
  async function save(onChanged: () => unknown): Promise<boolean> {
    const isSaved = await steps.run(async () => {
      take((await request("mobile/profile", { name: store.getState().name })).value);
      await onChanged();
    });
    return isSaved && isOpen;
  }

  const logout = (onLogout: () => unknown) =>
    steps.run(async () => {
      try {
        await onLogout();
      } catch (error) {
        throw new Error(errorText(error, "退出状态待核对"));
      }
    });

  return {
    store,
    steps,
    open,
    close,
    save,
    logout,
    readAgain,
    clearError: () => steps.state.setState({ error: "" }),
    setName: (name: string) => store.setState({ name }),
  };
}

export type SettingsFlow = ReturnType<typeof createSettingsFlow>;
