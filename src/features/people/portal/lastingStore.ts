export { deleteItem, readItem, writeItem } from '@/core/session/secureStore';
