/*
 * Takes the starting template out of the props and hands it to FromTemplate with
 * photoAvatarTemplate as its reader; the template that comes back through the child function goes
 * on to PhotoAvatarService, together with account, team and both ways out.
 */
import { homeTools } from "@/home/tools";
import { photoAvatarTemplate } from "@/templates/avatarTemplates";
import { FromTemplate } from "@/templates/FromTemplate";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { PhotoAvatarService } from "./page/PhotoAvatarService";

interface PhotoAvatarServiceScreenProps {
  accountId: string;
  teamId: number;
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  onBilling(): void;
}

/** A film on which the face of a photo says what the user wants. */
export const PhotoAvatarServiceScreen = ({
  initialTemplate,
  ...place
}: PhotoAvatarServiceScreenProps) => (
  <FromTemplate
    title={homeTools[346].title}
    initial={initialTemplate}
    read={photoAvatarTemplate}
    onBack={place.onBack}
  >
    {(template) => <PhotoAvatarService {...place} template={template} />}
  </FromTemplate>
);
