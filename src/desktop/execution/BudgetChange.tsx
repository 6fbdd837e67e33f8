import { useEffect, useState } from "react";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { useFlow } from "@/ui/useFlow";
import { BudgetForm } from "./BudgetForm";
import { createBudgetFlow } from "./budgetFlow";
import type { DraftPlace } from "./desktopReceipts";
import type { DesktopTask } from "./desktopTask";

const title = "调整预算上限";

interface BudgetChangeProps extends DraftPlace {
  /** What is spent moves with it. */
  task?: DesktopTask;
}

/** Lets a task go on that has reached what it may cost, on whichever phone it is seen. */
export function BudgetChange(props: BudgetChangeProps) {
  const [isOpen, setOpen] = useState(false);
  if (!isOpen) return <Button title={title} onPress={() => setOpen(true)} />;
  return (
    <Arrival>
      <Change {...props} />
    </Arrival>
  );
}

function Change({ task, ...place }: BudgetChangeProps) {
  const flow = useFlow(() => {
    const budget = createBudgetFlow(place);
    async function open() {
      const isRead = await budget.open();
      budget.edit();
      return isRead;
    }
    return { ...budget, open };
  });
  useEffect(() => {
    if (task) flow.follow(task);
  }, [flow, task]);
  return <BudgetForm flow={flow} title={title} flat />;
}
