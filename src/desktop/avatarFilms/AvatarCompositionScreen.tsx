/*
 * Puts the page for avatar films together from one flow, which holds the choices, the running
 * steps and the request to the computer. While there is a draft, its review stands in the place of
 * the form. The sheets lie over either of them and work on the same flow, so what is chosen there
 * shows up here.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { HeaderButton } from "@/ui/HeaderButton";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { PlanReview } from "../execution/PlanReview";
import { ComputerNews } from "../relay/ComputerNews";
import { isLocked } from "../relay/relayedRequest";
import type { RelayPlace } from "../relay/relayRecords";
import { AskedComputer } from "./AskedComputer";
import { AvatarFilmForm } from "./AvatarFilmForm";
import { AvatarSheets } from "./AvatarSheets";
import { createAvatarFilmFlow } from "./avatarFilmFlow";

/** Has the user's desktop client make a film in which a saved face speaks a finished sound. */
export function AvatarCompositionScreen({ accountId, teamId }: RelayPlace) {
  const place = { accountId, teamId };
  // The flow is made inside a callback handed to useFlow, and every part of the page gets this
  // same flow, so they share its stores.
  const flow = useFlow(() => createAvatarFilmFlow(place));
  const { draft, sheet } = useStore(flow.store);
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  // Busy covers the steps alone, whereas isLocked also looks at the request. The two buttons at
  // the foot use busy, so an outstanding request doesn't by itself keep the user from the computer
  // or the history.
  const busy = isUserBusy(steps);
  // The error is left out here while a sheet is open, because the sheets have their own place for
  // it. The review is keyed by the draft's request, so another draft starts with fresh state
  // instead of keeping that of the one before.
  return (
    <ComputerNews value={flow.relay.hear}>
      <View style={styles.page}>
        {!sheet && <StepError steps={flow.steps} />}
        <AskedComputer flow={flow} />
        {draft ? (
          <PlanReview
            key={draft.requestId}
            place={place}
            capabilityId="digital_avatar"
            draft={draft}
            title="核对分身方案"
            editTitle="修改分身配置"
            disabled={isLocked(steps, request)}
            onEdit={flow.edit}
          />
        ) : (
          <AvatarFilmForm flow={flow} />
        )}
        <View style={styles.foot}>
          <HeaderButton
            title="执行电脑"
            disabled={busy}
            onPress={() => flow.openSheet("computer")}
          />
          <HeaderButton
            title="成片记录"
            disabled={busy}
            onPress={() => flow.openSheet("history")}
          />
        </View>
        {(busy || request.state === "pending") && <BusySign />}
        <AvatarSheets flow={flow} place={place} />
      </View>
    </ComputerNews>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spaces.large },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
