import { useEffect, useState } from 'react';
import { onHoldUp } from '@/core/queue/offlineQueue';
import { UnansweredSheet } from './UnansweredSheet';

/** Shows the changes for which a step has just been refused, so that their user can decide on them at once. */
export function HeldUpStep() {
  const [isOpen, setOpen] = useState(false);
  useEffect(() => onHoldUp(() => setOpen(true)), []);
  return isOpen && <UnansweredSheet onClose={() => setOpen(false)} />;
}
