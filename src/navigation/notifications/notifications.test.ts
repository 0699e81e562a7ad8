import {
  markEveryRead,
  markOneRead,
  noticeBadge,
  noticeTime,
  readNotifications,
  visibleNotices,
} from './notifications';

it.each([
  ['2026-09-04T21:05:00Z', '05/09/2026, 00:05'],
  ['2026-09-05T14:30:00+03:00', '05/09/2026, 14:30'],
  ['Kesho saa 4', 'Kesho saa 4'],
  ['2026-13-45', '2026-13-45'],
])('shows the time %s as %s', (sent, shown) => {
  expect(noticeTime(sent)).toBe(shown);
});

it('marks notifications read once', () => {
  const items = readNotifications({ items: [{ id: 1 }, { id: 2, read_at: 'before' }, { id: 3, read_at: '' }] });
  expect(noticeBadge(items)).toBe(2);
  const opened = markOneRead(markOneRead(items, '1', 'now'), '2', 'now');
  expect(opened.map(({ readAt }) => readAt)).toEqual(['now', 'before', null]);
  expect(visibleNotices(opened, 'unread')).toEqual([opened[2]]);
  expect(markEveryRead(opened, 'later').map(({ readAt }) => readAt)).toEqual(['now', 'before', 'later']);
});
