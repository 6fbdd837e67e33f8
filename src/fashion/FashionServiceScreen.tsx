/*
 * Puts the try-on page together with the pages and panels that open over it. One flow, made for
 * the account and team, is shared by the page, the panels and the picker, and the records are
 * derived from it. The page for creating a model gets only the flow's model materials, and hands
 * its result back through takeModel.
 */
import { useState } from "react";
import type { CloudFile } from "@/library/cloudRecords";
import { useRecords } from "@/paid/records/useRecords";
import { Sliding } from "@/ui/overlays/PageOverlay";
import { useFlow } from "@/ui/useFlow";
import { modelSlot } from "./catalog/fashionTool";
import { FashionPickerPage } from "./materials/FashionPickerPage";
import { FashionModelCreationScreen } from "./models/FashionModelCreationScreen";
import { ApkFashionScreen } from "./tryOn/ApkFashionScreen";
import { FashionServicePanels } from "./tryOn/FashionServicePanels";
import { createFashionFlow } from "./tryOn/fashionFlow";

interface FashionServiceScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
}

/** Another account or team has materials, drafts and orders of its own, so everything begins anew. */
export const FashionServiceScreen = (props: FashionServiceScreenProps) => (
  <FashionService key={`${props.accountId}:${props.teamId}`} {...props} />
);

/** Clothes on whoever is to show them. */
function FashionService({ accountId, teamId, onBack, onBilling }: FashionServiceScreenProps) {
  // The key above mounts this component anew for another account or team, so a flow keeps the pair
  // it was made with.
  const flow = useFlow(() => createFashionFlow({ accountId, teamId }));
  const records = useRecords(flow);
  const [isCreating, setCreating] = useState(false);
  const leaveCreation = () => setCreating(false);

  // The file is registered among the model materials first, then put into the model slot, and the
  // creation page closes last. If either step fails, the page stays open and the caller of onUse
  // gets the rejection.
  async function takeModel(file: CloudFile) {
    await flow.materials.model.register(file.id);
    await flow.selectFile(modelSlot, file);
    leaveCreation();
  }

  return (
    <>
      <ApkFashionScreen
        flow={flow}
        records={records}
        onBack={onBack}
        onBilling={onBilling}
        onCreateModel={() => setCreating(true)}
      />
      <Sliding visible={isCreating} onBack={leaveCreation}>
        <FashionModelCreationScreen
          accountId={accountId}
          teamId={teamId}
          materials={flow.materials.model}
          onBack={leaveCreation}
          onBilling={onBilling}
          onUse={takeModel}
        />
      </Sliding>
      <FashionServicePanels flow={flow} records={records} />
      <FashionPickerPage flow={flow} />
    </>
  );
}
