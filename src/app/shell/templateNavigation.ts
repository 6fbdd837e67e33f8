import type { TemplatesNavigation } from "@/templates/templateBrowser";
import type { Shell, ShellState } from "./shell";

/** The templates and the favourites are shown by one screen, but browsed apart. */
export const templatesKey = ({ owner }: ShellState, collectionOnly = false) =>
  `${owner}:${collectionOnly}`;

/** Keeps where the user is, for when the screen is shown again. */
export const rememberTemplates = (
  { store }: Shell,
  navigation: TemplatesNavigation,
  collectionOnly = false,
) =>
  store.setState((state) => ({
    templateNavigation: {
      ...state.templateNavigation,
      [templatesKey(state, collectionOnly)]: navigation,
    },
  }));
