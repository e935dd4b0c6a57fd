// The phone's engine lacks these, though Node has them: code that uses one must fail here too, not on every phone.
const lacking: [object, string[]][] = [
  [Array, ['fromAsync']],
  [Array.prototype, ['toSorted']],
  [Object, ['groupBy']],
  [Map, ['groupBy']],
  [RegExp, ['escape']],
  [globalThis, ['FinalizationRegistry', 'Iterator']],
  [
    Object.getPrototypeOf(Object.getPrototypeOf([].values())),
    ['map', 'filter', 'take', 'drop', 'flatMap', 'reduce', 'toArray', 'forEach', 'some', 'every', 'find'],
  ],
  [Intl, Object.getOwnPropertyNames(Intl).filter((name) => !/^(DateTimeFormat|NumberFormat|Collator)$/.test(name))],
];
// Rows may name what this Node lacks too: deleting an absent property does nothing, and
// `Reflect.deleteProperty` returns false instead of throwing when one can't be removed. The
// iterator row works on the prototype that array iterators share with those of Map, Set and
// generators, so they all lose `map`, `filter` and the rest. On Intl, `NumberFormat` stays while
// `PluralRules` goes.
for (const [owner, names] of lacking) for (const name of names) Reflect.deleteProperty(owner, name);

jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('react-native-keyboard-controller', () => jest.requireActual('react-native-keyboard-controller/jest'));

jest.mock('expo-secure-store', () => {
  // Made inside the factory, so entries last as long as the mocked module and carry over from one
  // test to the next within a file unless deleted.
  const items = new Map<string, string>();
  return {
    // A Map gives undefined for an unknown key; `??` turns just that into null, and a stored empty
    // string comes back as it is.
    getItemAsync: async (key: string) => items.get(key) ?? null,
    setItemAsync: async (key: string, value: string) => void items.set(key, value),
    deleteItemAsync: async (key: string) => void items.delete(key),
  };
});

// Permission is granted and no notification has opened the app. The listeners never fire, but
// return a `remove` so that clean-up code can run.
jest.mock('expo-notifications', () => ({
  setNotificationHandler: jest.fn(),
  addNotificationResponseReceivedListener: jest.fn(() => ({ remove: jest.fn() })),
  getLastNotificationResponse: jest.fn(() => null),
  clearLastNotificationResponse: jest.fn(),
  addNotificationReceivedListener: jest.fn(() => ({ remove: jest.fn() })),
  getPermissionsAsync: jest.fn(async () => ({ granted: true })),
  requestPermissionsAsync: jest.fn(async () => ({ granted: true })),
  getDevicePushTokenAsync: jest.fn(async () => ({ type: 'android', data: 'token-of-this-phone' })),
  registerTaskAsync: jest.fn(async () => null),
  AndroidImportance: { MAX: 7 },
  AndroidNotificationPriority: { MAX: 'max' },
  setNotificationChannelAsync: jest.fn(async () => null),
  scheduleNotificationAsync: jest.fn(async () => ''),
  dismissNotificationAsync: jest.fn(async () => {}),
  dismissAllNotificationsAsync: jest.fn(async () => {}),
}));
jest.mock('expo-task-manager', () => ({ defineTask: jest.fn(), isTaskRegisteredAsync: jest.fn(async () => false) }));

jest.mock('expo-keep-awake', () => ({ useKeepAwake: jest.fn() }));
// The `require` stands inside the factory because Jest lifts `jest.mock` above the imports, where
// outside variables aren't ready yet.
jest.mock('expo-audio', () => require('./phone').audio);
jest.mock('expo-camera', () => require('./phone').camera);
jest.mock('react-native-callkeep', () => require('./phone').callKeep);
jest.mock('react-native-webrtc', () => require('./phone').webrtc);

jest.mock('expo-network', () => ({
  addNetworkStateListener: jest.fn(() => ({ remove: jest.fn() })),
  getNetworkStateAsync: jest.fn(async () => ({ isConnected: true })),
}));

// The phone's form reads a file from its address while it is sent; Node's needs the content.
const NodeForm = FormData;
globalThis.FormData = class extends NodeForm {
  append(name: string, value: string | Blob | { uri: string; name: string; type: string }, fileName?: string) {
    if (typeof value === 'string') super.append(name, value);
    else if (value instanceof Blob) super.append(name, value, fileName);
    else super.append(name, new Blob([value.uri], { type: value.type }), value.name);
  }
};

// It draws its rows by the size that they get on a screen, which tests don't have.
jest.mock('@shopify/flash-list', () => ({ FlashList: jest.requireActual('react-native').FlatList }));
