import {
  MaterialDesignIcons,
  type MaterialDesignIconsIconName,
} from '@react-native-vector-icons/material-design-icons';

export type IconName = MaterialDesignIconsIconName;

/** A picture beside or inside a control that has a text or a label of its own. */
export const Icon = ({ name, size = 20, color }: { name: IconName; size?: number; color: string }) => (
  <MaterialDesignIcons name={name} size={size} color={color} accessible={false} aria-hidden />
);
