import { templateTool } from "@/commerce/catalog/commerceTools";
import { LumoCreationScreen } from "@/commerce/creation/LumoCreationScreen";
import type { LumoVideoEntry } from "@/commerce/lumoVideoEntry";
import type { FeatureDestination } from "../shell/destination";

interface CommerceFeatureProps extends LumoVideoEntry {
  accountId: string;
  teamId: number;
  onBack(): void;
  onBilling(): void;
  open(feature: FeatureDestination): void;
}

/** A film that sells something. Another template has a page of its own. */
export const CommerceFeature = ({ open, ...page }: CommerceFeatureProps) => (
  <LumoCreationScreen
    {...page}
    onTemplate={(templateId) => open({ kind: "Commerce", toolId: templateTool.id, templateId })}
  />
);
