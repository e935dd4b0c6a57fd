import { openAddress } from '@/core/screen/addresses';
import type { NavRoute } from '@/features/shell/catalogue';
import { EntryCard } from '@/features/shell/EntryCard';

interface SectionCardProps {
  route: NavRoute;
  /** Its share of the row, in percent. */
  width: number;
}

export function SectionCard({ route, width }: SectionCardProps) {
  const { icon, title, subtitle, path, ready } = route;
  return (
    <EntryCard
      icon={icon}
      title={title}
      text={subtitle}
      later={!ready}
      onPress={() => openAddress(path)}
      // It starts a little narrower and grows: beside a sidebar the gaps would push the last card out of the row.
      style={{ flexGrow: 1, flexBasis: `${width - 3}%`, maxWidth: `${width}%` }}
    />
  );
}
