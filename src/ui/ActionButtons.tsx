import { Button } from "./Button";

interface ActionButtonsProps {
  actions: { title: string; run(): unknown; on: boolean }[];
  disabled: boolean;
}

/** What can be done now, of all that may have to be done here. */
export const ActionButtons = ({ actions, disabled }: ActionButtonsProps) =>
  actions.map(
    ({ title, run, on }) =>
      on && <Button key={title} title={title} disabled={disabled} onPress={run} />,
  );
