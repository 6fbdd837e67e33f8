/*
 * Draws one product as a radio card with its title, price, contents, restriction and description.
 * Selection and availability are decided by the parent; the card only turns them into looks and
 * passes the press on.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { BillingProduct } from "../billingRecords";
import { priceText } from "../priceText";

interface ProductCardProps {
  product: BillingProduct;
  isSelected: boolean;
  disabled: boolean;
  /** Whether it looks like something to be bought. A short pause need not show. */
  isOffered: boolean;
  onPress(): void;
}

/**
 * The rest, disabled and onPress, goes to Touch unchanged. Being disabled and looking faded are
 * separate, since fading follows isOffered.
 */
export function ProductCard({ product, isSelected, isOffered, ...touch }: ProductCardProps) {
  const { surface, primary } = useTheme();
  const { title, priceFen, purchaseRestriction, description } = product;
  // An unselected card has a border in its own background colour, so selecting it changes the
  // colour without moving the layout.
  const look = { backgroundColor: surface, borderColor: isSelected ? primary : surface };
  return (
    <Touch
      {...touch}
      accessibilityRole="radio"
      aria-checked={isSelected}
      label={`选择商品 ${title}`}
      faded={!isOffered}
      style={[styles.card, look]}
    >
      <View style={styles.head}>
        <Text kind="section" style={styles.title}>
          {title}
        </Text>
        <Text kind="title">{priceText(priceFen)}</Text>
      </View>
      {contentsOf(product).map((line) => (
        <Text key={line} kind="small">
          {line}
        </Text>
      ))}
      {purchaseRestriction !== "" && <Text kind="small">{purchaseRestriction}</Text>}
      {description !== "" && <Text kind="note">{description}</Text>}
    </Touch>
  );
}

/** What the team gets for it. */
function contentsOf(product: BillingProduct): string[] {
  const { days, months, memberLimit, storageGb, basicPoints, aigcPoints } = product;
  const room = `${memberLimit} 人 · ${storageGb} GB`;
  const each = product.grantCadence === "monthly";
  // Gives a list of one line or none, so that spreading it below adds nothing for a count of zero.
  const points = (name: string, count: number) =>
    count > 0 ? [`${name} ${count.toLocaleString()} 点`] : [];
  // With 30 days, 0 months, 5 members and 20 GB the first line is "30 天 · 5 人 · 20 GB". Members
  // and storage appear only beside a duration.
  return [
    ...(days > 0 ? [`${days} 天 · ${room}`] : []),
    ...(months > 0 ? [`${months} 个月 · ${room}`] : []),
    ...points(each ? "每月普通算力" : "普通算力", basicPoints),
    ...points(each ? "每月 AIGC 算力" : "AIGC 算力", aigcPoints),
  ];
}

const styles = StyleSheet.create({
  card: { gap: 4, padding: 14, borderRadius: radii.card, borderWidth: 1.5 },
  head: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1 },
});
