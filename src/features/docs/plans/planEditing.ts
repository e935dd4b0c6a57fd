import type { Plan } from '@/api/docs/plans';
import type { useAction } from '@/core/screen/useAction';

/** What a plan's card lends to its tabs and sheets. */
export interface PlanEditing {
  plan: Plan;
  frozen: boolean;
  /** One for the whole card, so that one change runs at a time. */
  action: ReturnType<typeof useAction>;
  reload: () => Promise<void>;
}
