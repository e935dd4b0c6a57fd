export { deleteItemAsync as deleteItem, getItemAsync as readItem, setItemAsync as writeItem } from 'expo-secure-store';
