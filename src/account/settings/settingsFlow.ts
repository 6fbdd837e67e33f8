import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createSteps } from "@/core/flow/steps";
import { request, requestForAccount } from "@/core/net/accountClient";
import { type AccountProfile, checkProfile } from "../accountProfile";

interface SettingsState {
  profile?: AccountProfile;
  /** The nickname as the user has changed it, until it is saved. */
  typedName?: string;
}

/** What stands in the nickname field. */
export const shownName = ({ profile, typedName }: SettingsState) =>
  typedName ?? profile?.name ?? "";

/** The account's profile as the settings show and change it. The account id is empty for guests. */
export function createSettingsFlow(accountId: string) {
  const store = createStore<SettingsState>(() => ({}));
  const steps = createSteps("保存失败");
  let isOpen = true;

  async function readProfile() {
    const { value } = await request("mobile/profile");
    store.setState({ profile: checkProfile(value, accountId) });
  }

  async function open() {
    isOpen = true;
    if (accountId) await steps.run(readProfile, true);
  }

  function close() {
    isOpen = false;
  }

  /** Gives whether the settings can move on from the saved profile. */
  async function save(onChanged: () => unknown): Promise<boolean> {
    const isSaved = await steps.run(async () => {
      const name = shownName(store.getState());
      const { value } = await requestForAccount(accountId, "mobile/profile", { name });
      store.setState({ profile: checkProfile(value, accountId), typedName: undefined });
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
    readProfile,
    setName: (typedName: string) => store.setState({ typedName }),
  };
}

export type SettingsFlow = ReturnType<typeof createSettingsFlow>;
