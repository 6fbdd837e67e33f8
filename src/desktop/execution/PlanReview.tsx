/*
 * Shows a plan as the desktop client returned it, with its summary, what is missing and an
 * estimate. The budget panel is mounted only when nothing is missing, so an incomplete plan leaves
 * only the way back to editing. From there on, budget and task are handled by that panel.
 */
import { StyleSheet, View } from "react-native";
import type { ProjectCapability } from "@/projects/projectCapabilities";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import type { DesktopDraft, RelayPlace } from "../relay/relayRecords";
import { DesktopBudgetPanel } from "./DesktopBudgetPanel";

interface PlanReviewProps {
  place: RelayPlace;
  /**
   * Four fields are required and the others may be absent, so `title` and `estimate` are checked
   * before use.
   */
  draft: Pick<DesktopDraft, "summary" | "missing" | "requestId" | "executionReady"> &
    Partial<DesktopDraft>;
  capabilityId?: ProjectCapability;
  title: string;
  /** Leads back to what the plan was made of. */
  editTitle: string;
  /**
   * Locks the edit button alone; the budget panel keeps its own conditions.
   */
  disabled: boolean;
  onEdit(): void;
}

/** What the desktop client would make, and what is still missing for it. Another plan needs another review. */
export function PlanReview({ place, draft, capabilityId, ...props }: PlanReviewProps) {
  // This `title` is the plan's own and may be absent, while `props.title` heads the page. A single
  // line in `missing` is enough to keep the budget panel away.
  const { title, summary, missing, estimate, requestId, executionReady } = draft;
  return (
    <View style={styles.plan}>
      <View style={styles.heading}>
        <Text kind="heading">{props.title}</Text>
        <HeaderButton title={props.editTitle} disabled={props.disabled} onPress={props.onEdit} />
      </View>
      {title && <Text kind="section">{title}</Text>}
      <View>
        {summary.map((line) => (
          <Text key={line} kind="small">
            {line}
          </Text>
        ))}
      </View>
      {missing.map((line) => (
        <Text key={line} kind="small" tone="error">
          {line}
        </Text>
      ))}
      {estimate?.label && <Text kind="small">{estimate.label}</Text>}
      {missing.length === 0 && (
        <DesktopBudgetPanel
          {...place}
          flat
          capabilityId={capabilityId}
          draftRequestId={requestId}
          executionReady={executionReady}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  plan: { gap: spaces.large },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
