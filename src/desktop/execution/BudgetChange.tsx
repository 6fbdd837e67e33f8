import { useState } from "react";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { useFlow } from "@/ui/useFlow";
import { BudgetForm } from "./BudgetForm";
import { createBudgetFlow } from "./budgetFlow";
import type { DraftPlace } from "./desktopReceipts";

const title = "调整预算上限";

/** Lets a task go on that has reached what it may cost, on whichever phone it is seen. */
export function BudgetChange(place: DraftPlace) {
  const [isOpen, setOpen] = useState(false);
  if (!isOpen) return <Button title={title} onPress={() => setOpen(true)} />;
  return (
    <Arrival>
      <Change {...place} />
    </Arrival>
  );
}

function Change(place: DraftPlace) {
  const flow = useFlow(() => {
    const budget = createBudgetFlow(place);
    async function open() {
      const isRead = await budget.open();
      budget.edit();
      return isRead;
    }
    return { ...budget, open };
  });
  return <BudgetForm flow={flow} title={title} flat />;
}
