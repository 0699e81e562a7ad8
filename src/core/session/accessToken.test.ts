import { accessTokenWith } from '../../../test/accessTokens';
import {
  accessTokenNeedsRefresh,
  jwtExpSeconds,
  pickSessionAccessToken,
  readAccessTokenClaims,
  readAuthorizationHeader,
  setAuthorizationHeader,
} from './accessToken';

it.each([
  ['a user id and a role with an accent', accessTokenWith({ sub: 7, roleName: ' Gérant ÿÿ?>~ ' }), '7', 'Gérant ÿÿ?>~'],
  ['the older claims', accessTokenWith({ id: '7', role: 'Driver' }), '7', 'Driver'],
  ['a role that is no text', accessTokenWith({ sub: '7', role: { name: 'Driver' } }), '7', undefined],
  ['a payload that is no JSON', 'a.bm9wZQ.c', undefined, undefined],
  ['no token at all', 'opaque', undefined, undefined],
])('reads %s', (_case, token, userId, roleName) => {
  expect(readAccessTokenClaims(token)).toEqual({ userId, roleName });
  expect(jwtExpSeconds(token)).toBe(0);
});

it('asks for a refresh shortly before the expiry, never without one', () => {
  const now = 1_000_000;
  expect([0, now / 1000 + 19, now / 1000 + 21].map((expiry) => accessTokenNeedsRefresh(expiry, now))).toEqual([
    false,
    true,
    false,
  ]);
});

it('picks the token that lives longest; the earlier one wins a tie', () => {
  const opaque = 'opaque';
  const short = accessTokenWith({ exp: 100 });
  const long = accessTokenWith({ exp: 200 });
  const alsoLong = accessTokenWith({ exp: 200, sub: 1 });
  expect([
    pickSessionAccessToken(opaque, short, long),
    pickSessionAccessToken(long, alsoLong, short),
    pickSessionAccessToken(' ', null, ` ${opaque} `),
    pickSessionAccessToken(null, undefined, ''),
  ]).toEqual([long, long, opaque, null]);
});

it('leaves one token in the headers, whatever its spelling was', () => {
  const headers = setAuthorizationHeader({ authorization: 'bearer  old', accept: 'text/plain' }, 'new');
  expect(headers).toEqual({ accept: 'text/plain', Authorization: 'Bearer new' });
  expect([
    readAuthorizationHeader(headers),
    readAuthorizationHeader({ authorization: 'bearer  old ' }),
    readAuthorizationHeader({ Authorization: 'Bearer ' }),
    readAuthorizationHeader({}),
  ]).toEqual(['new', 'old', null, null]);
});
