/*
 * Checks that the bar's layout follows the width of the window and that an empty bar draws
 * nothing.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Dimensions } from 'react-native';
import { SummaryBar } from './SummaryBar';

/**
 * The change goes through `act`, so that a bar already drawn is drawn anew before the next check.
 */
const resize = (width: number) => {
  const window = { width, height: 800, scale: 1, fontScale: 1 };
  act(() => Dimensions.set({ window, screen: window }));
};

const items = [
  { key: 'count', label: 'Позиций', value: '45' },
  { key: 'cost', label: 'Стоимость', value: '100,00 ₽' },
];

test('the figures stand on one line with dots between them until the window is 768 wide', () => {
  render(<SummaryBar items={items} />);
  // One mounted bar sees both widths, 767 and then 768, so the dot has to go without a new mount.
  const seen = [767, 768].map((width) => {
    resize(width);
    return screen.getAllByText(/./).map(({ children }) => children.join(''));
  });
  expect(seen).toEqual([
    ['Позиций', '45', '·', 'Стоимость', '100,00 ₽'],
    ['Позиций', '45', 'Стоимость', '100,00 ₽'],
  ]);
});

test('a note stands alone; without figures and note there is no box', () => {
  const { rerender } = render(<SummaryBar items={[]} note="По средней цене" />);
  expect(screen.getByText('По средней цене')).toBeTruthy();
  rerender(<SummaryBar items={[]} />);
  expect(screen.toJSON()).toBeNull();
});
