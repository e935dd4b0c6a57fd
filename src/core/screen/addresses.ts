import { type Href, router } from 'expo-router';

type AddressParams = Record<string, string | number | null | undefined>;

/**
 * An address with its values, each encoded: those named in brackets go into the path, the others into the query,
 * which leaves out the empty ones. `('/tasks/[id]', { id: 7, tab: 'files' })` gives "/tasks/7?tab=files".
 */
export function addressOf(pattern: string, params: AddressParams = {}): string {
  let address = pattern;
  for (const [name, value] of Object.entries(params)) {
    const text = encodeURIComponent(value ?? '');
    if (address.includes(`[${name}]`)) address = address.replace(`[${name}]`, text);
    else if (text) address += `${address.includes('?') ? '&' : '?'}${name}=${text}`;
  }
  return address;
}

/**
 * The router would follow "javascript:…" and "//host" too. A browser reads "\" as "/" and passes over tabs and line
 * breaks, and "/.//host" is "//host" once its dots are resolved.
 */
const isAppAddress = (address: string) => address.startsWith('/') && !/[\t\n\r]|^[^?#]*(\\|\/\/)/.test(address);

/** For `Redirect` and `Link`. Nobody can check an address made at run time; one that isn't there leads home. */
export const toHref = (address: string, params?: AddressParams) => addressOf(address, params) as Href;

/** Opens a screen over the present one. What is no address of the app opens nothing. */
export function openAddress(address: string, params?: AddressParams) {
  if (isAppAddress(address)) router.push(toHref(address, params));
}

/** The same in place of the present one. */
export function replaceAddress(address: string, params?: AddressParams) {
  if (isAppAddress(address)) router.replace(toHref(address, params));
}
