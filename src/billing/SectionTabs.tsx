/*
 * Draws one tab for each section of the bills and reports the tapped one. It keeps no choice
 * itself: the caller passes the current section in.
 */
import { View } from "react-native";
import { Choice, ChoiceRow } from "@/ui/Choices";
import type { BillingSection } from "./billingFlow";

/**
 * The order here is the order on the page. The titles are also the section values themselves, so
 * changing one changes the BillingSection type and whatever is keyed by it.
 */
const sections: BillingSection[] = ["套餐", "算力充值", "空间与席位", "算力明细", "订单"];

interface SectionTabsProps {
  section: BillingSection;
  disabled: boolean;
  onChoose(section: BillingSection): void;
}

/** The parts of the page. */
export const SectionTabs = ({ section, disabled, onChoose }: SectionTabsProps) => (
  <View style={{ paddingBottom: 10 }}>
    <ChoiceRow>
      {sections.map((title) => (
        <Choice
          key={title}
          role="tab"
          title={title}
          isChosen={title === section}
          disabled={disabled}
          onPress={() => onChoose(title)}
        />
      ))}
    </ChoiceRow>
  </View>
);
