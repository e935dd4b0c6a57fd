import { useState } from 'react';
import { type Change, useAction } from '@/core/screen/useAction';

export interface ChangeSheetProps {
  onClose: () => void;
  /** Reads the list under the sheet again. It never closes the sheet: that does so itself, by `onClose`. */
  onSaved: () => unknown;
}

/**
 * The one change of a sheet: a failure goes to its red line; a success closes it, and is followed by the change's
 * `then` and by `onSaved`. `sheet` is for its `FormSheet`.
 */
export function useSheetAction({ onClose, onSaved }: Pick<ChangeSheetProps, 'onClose'> & Partial<ChangeSheetProps>) {
  const action = useAction();
  const [error, setError] = useState<string>();
  const [unseen, onOpenChange] = useState(false);
  const run = <T>(change: Change<T>) =>
    action.run({
      ...change,
      showError: setError,
      then: (reply, lead) => {
        onClose();
        return Promise.all([change.then?.(reply, lead), onSaved?.()]);
      },
    });
  return {
    run,
    setError,
    sheet: { onClose, busy: action.busy !== undefined, error, unseen },
    /** For the sheet's selects: it steps back while one of them is open. */
    onOpenChange,
  };
}
