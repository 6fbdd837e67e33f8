import { type ReactNode, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Notice } from "@/ui/Notice";

interface Template {
  id: number;
  title: string;
}

interface TemplatePagesProps<Origin extends Template> {
  /** The template that the tool was opened with. */
  initial?: Origin;
  onBack(): void;
  children(page: { template?: Origin; open(template: Origin): void; onBack(): void }): ReactNode;
}

/**
 * Each template has a page of its own with its own pending order. From the page that the tool was
 * opened with, the user can go on to another one and comes back to the first.
 */
export function TemplatePages<Origin extends Template>(props: TemplatePagesProps<Origin>) {
  const { initial, onBack, children } = props;
  const [template, open] = useState(initial);
  const back = () => (template === initial ? onBack() : open(initial));
  return children({ template, open, onBack: back });
}

interface TemplateOrdersProps<Origin extends Template> {
  /** What the tool makes. */
  noun: string;
  find(): Promise<Origin[]>;
  onOpen(template: Origin): void;
}

/** Tells of what was ordered on the pages of templates, so that nobody orders it again. */
export function TemplateOrders<Origin extends Template>(props: TemplateOrdersProps<Origin>) {
  const { noun, find, onOpen } = props;
  const [templates, setTemplates] = useState<Origin[]>([]);
  useEffect(() => {
    let isShown = true;
    find().then((found) => {
      if (isShown) setTemplates(found);
    });
    return () => {
      isShown = false;
    };
  }, [find]);
  if (templates.length === 0) return null;
  return (
    <View style={styles.column}>
      {templates.map((template) => (
        <Notice
          key={template.id}
          kind="info"
          text={`从同款「${template.title}」下单的${noun}在它的页面里`}
          action={{
            title: "去查看",
            label: `查看同款 ${template.title}`,
            onPress: () => onOpen(template),
          }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 8, marginHorizontal: 12 } });
