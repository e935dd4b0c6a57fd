/*
 * Makes the demo chats anew at each call. Other demo data names a chat by its place here, as
 * chat-2 for «Снабжение», so a new one belongs at the end.
 */
import { rows } from '../../kit/random';

const VORONTSOV = { creator_name: 'Андрей', creator_surname: 'Воронцов' };
const KRAVTSOV = { creator_name: 'Илья', creator_surname: 'Кравцов' };

/**
 * Members of the blocked chat are still refused its room by roomOf.
 */
export const makeChats = () =>
  rows('chat', [
    { title: 'Общий чат', ...VORONTSOV, member_ids: ['user-1', 'user-2', 'user-3', 'user-4'], is_blocked: false },
    { title: 'Снабжение', ...KRAVTSOV, member_ids: ['user-1', 'user-2', 'user-4'], is_blocked: false },
    { title: 'Бухгалтерия', ...VORONTSOV, member_ids: ['user-1', 'user-3', 'user-5'], is_blocked: false },
    { title: 'Сдача детского сада', ...KRAVTSOV, member_ids: ['user-1', 'user-2'], is_blocked: true },
    { title: 'Бетонные работы', ...VORONTSOV, member_ids: ['user-1', 'user-2'], is_blocked: false },
    { title: null, ...VORONTSOV, member_ids: ['user-1', 'user-2'], is_blocked: false },
  ]);
