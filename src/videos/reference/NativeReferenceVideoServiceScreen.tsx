/*
 * Joins the three parts of the reference tool: the form page, the quote and the records. One flow
 * is created from the scope and given to all three, so a price asked for on the page shows up in
 * the quote.
 */
import { useRecords } from "@/paid/records/useRecords";
import { useFlow } from "@/ui/useFlow";
import { ApkReferenceVideoScreen } from "./ApkReferenceVideoScreen";
import { ReferenceQuote } from "./ReferenceQuote";
import { ReferenceRecords } from "./ReferenceRecords";
import { createReferenceFlow } from "./referenceFlow";
import type { ReferenceScope } from "./referenceStores";

interface NativeReferenceVideoServiceScreenProps extends ReferenceScope {
  onBack(): void;
  onBilling(): void;
}

const useNativeReferenceVideo = (scope: ReferenceScope) =>
  useFlow(() => createReferenceFlow(scope));

/** A shown film with the user in it, from the example to the library. */
export function NativeReferenceVideoServiceScreen({
  onBack,
  onBilling,
  ...scope
}: NativeReferenceVideoServiceScreenProps) {
  const flow = useNativeReferenceVideo(scope);
  // One view for both users of it: the page opens the records through it, and ReferenceRecords
  // displays them.
  const records = useRecords(flow);
  return (
    <>
      <ApkReferenceVideoScreen
        flow={flow}
        records={records}
        onBack={onBack}
        onBilling={onBilling}
      />
      <ReferenceQuote flow={flow} />
      <ReferenceRecords flow={flow} view={records} />
    </>
  );
}
