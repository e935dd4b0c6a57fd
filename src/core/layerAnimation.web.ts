// Until its animation ends, react-native-web leaves Escape and the typing to the layer below.
export const layerAnimation = () => 'none';
