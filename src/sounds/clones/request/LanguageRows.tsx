/*
 * Offers the catalog's languages as a radio group and writes the tapped one into the flow's form.
 * The list comes from `catalog` and the mark from `store`, so the component keeps no choice of its
 * own.
 */
import { useStore } from "zustand";
import { type Readable, type ToolFlow, useLocked } from "@/paid/toolControls";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";

interface LanguageRowsProps {
  flow: ToolFlow & {
    store: Readable<{ ready: boolean; receipt?: object; form: { language: string } }>;
    catalog: Readable<{ options?: { languages: string[] } }>;
    edit(change: { language: string }): unknown;
  };
  onDone(): void;
}

export function LanguageRows({ flow, onDone }: LanguageRowsProps) {
  const chosen = useStore(flow.store, ({ form }) => form.language);
  // Undefined until the options have been read; the group then has no rows.
  const languages = useStore(flow.catalog, ({ options }) => options?.languages);
  const disabled = useLocked(flow);
  return (
    <Group accessibilityRole="radiogroup">
      {languages?.map((language) => (
        <Row
          key={language}
          title={language}
          selected={language === chosen}
          disabled={disabled}
          onPress={() => {
            // The result of `edit` isn't awaited, so `onDone` follows at once.
            flow.edit({ language });
            onDone();
          }}
        />
      ))}
    </Group>
  );
}
