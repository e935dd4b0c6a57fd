/**
 * Builds the two themes that the app draws with. They share one set of sizes and fonts, and differ
 * in their mode, their colours and the frames made from those colours. Both are built once, when
 * the module loads, and their identity counts: createStyles keeps its styles by theme object, so a
 * theme built anew at each drawing would have its styles made again each time.
 */
const sizes = {
  inputHeight: 48,
  buttonMinHeight: 48,
  touchTarget: 44,
  photoThumb: 64,
  radius: 12,
  radiusSm: 10,
  radiusLg: 14,
  radiusSheet: 18,
  sheetMaxWidth: 760,
  screenPadding: 16,
  gap: 12,
};

const fonts = { xs: 12, sm: 13, md: 15, lg: 16, xl: 20, xxl: 26 };

const light = {
  /** Fills in the accent colour; texts and icons take `link`, which can be read on either ground. */
  primary: '#235ad1',
  link: '#235ad1',
  button: '#5190D9',
  buttonText: '#FDFDFD',
  bgPrimary: '#f4f5f5',
  bgSecondary: '#f2f2f2',
  card: '#ffffff',
  border: '#EDEDED',
  inputBg: '#FAFBFC',
  inputBorder: '#DDE1E6',
  text: '#111C2B',
  textSecondary: '#949494',
  placeholder: '#949494',
  danger: '#7C0101',
  income: '#1a7f37',
  expense: '#c62828',
  warning: '#9a6700',
  taskNew: '#F8F0DD',
  taskWorking: 'rgba(105, 180, 235, 0.15)',
  taskCompleted: 'rgba(147, 235, 105, 0.15)',
  taskAccepted: 'rgba(169, 170, 171, 0.15)',
  taskDecline: 'rgba(124, 1, 1, 0.2)',
};

/**
 * Typed by the light palette, so a colour that is missing here, or stands only here, doesn't
 * compile.
 */
const dark: typeof light = {
  primary: '#235ad1',
  link: '#6FA0FF',
  button: '#1E4876',
  buttonText: '#FDFDFD',
  bgPrimary: '#111418',
  bgSecondary: '#1D2024',
  card: '#1D2024',
  border: '#2A2E33',
  inputBg: '#161A1E',
  inputBorder: '#33383E',
  text: '#E1E2E8',
  textSecondary: '#C3C6CF',
  placeholder: '#C3C6CF',
  danger: '#FF6B6B',
  income: '#7BD88F',
  expense: '#FF8A80',
  warning: '#E3B341',
  taskNew: 'rgba(255, 228, 164, 0.2)',
  taskWorking: 'rgba(161, 195, 255, 0.2)',
  taskCompleted: 'rgba(192, 244, 159, 0.2)',
  taskAccepted: 'rgba(231, 232, 238, 0.2)',
  taskDecline: 'rgba(255, 1, 1, 0.15)',
};

/**
 * A function, because the border and ground come from the palette: light gives #EDEDED around
 * #ffffff, dark gives #2A2E33 around #1D2024.
 */
const framesOf = (colors: typeof light) => ({
  /** The outline and ground of a card on a screen. */
  card: { borderWidth: 1, borderRadius: sizes.radiusLg, borderColor: colors.border, backgroundColor: colors.card },
});

export interface Theme {
  mode: 'light' | 'dark';
  colors: typeof light;
  sizes: typeof sizes;
  fonts: typeof fonts;
  frames: ReturnType<typeof framesOf>;
}

export const lightTheme: Theme = { mode: 'light', colors: light, sizes, fonts, frames: framesOf(light) };
export const darkTheme: Theme = { mode: 'dark', colors: dark, sizes, fonts, frames: framesOf(dark) };
