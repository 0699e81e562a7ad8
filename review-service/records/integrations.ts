import type { Seed } from './seed';

/** Access to a GPS tracking service. The app only gets masked passwords and tokens. */
export interface TrackingProfile {
  readonly id: string;
  name: string;
  slug: string;
  wialon_base_url: string;
  wialon_login_page_url: string;
  wialon_oauth_client_id: string;
  wialon_username: string;
  wialon_token: string;
  wialon_password: string;
  connection_status: string;
  is_default: boolean;
  readonly is_active: boolean;
  /** How many trucks use this service. It can only be deleted if there are none. */
  readonly truckCount: number;
}

interface SelcomCredential {
  readonly name: string;
  readonly apiKey: string;
  readonly fingerprint: string;
  readonly savedAt: string;
  /** The result of the last test. Empty if it was never tested. */
  readonly test: string;
}

export interface SelcomIntegration {
  active: SelcomCredential;
  candidate: SelcomCredential | null;
  /** Newest first. */
  readonly audit: {
    readonly at: string;
    readonly actorName: string;
    readonly action: string;
    readonly result: string;
    readonly apiKeyMasked: string;
  }[];
}

export interface Integrations {
  readonly trackingProfiles: TrackingProfile[];
  readonly selcom: SelcomIntegration;
}

export function seedIntegrations(seed: Seed): Integrations {
  const names = ['Safari Track', 'Barabara GPS', 'Wialon Local'];
  const day = seed.daysAgo(40);
  return {
    trackingProfiles: names.map((name, index) => {
      const slug = name.toLowerCase().replace(' ', '-');
      return {
        id: `tracking-${index + 1}`,
        name,
        slug,
        wialon_base_url: `https://api.${slug}.example/`,
        wialon_login_page_url: `https://${slug}.example/login/`,
        wialon_oauth_client_id: '',
        wialon_username: 'harbo',
        wialon_token: '',
        wialon_password: 'old-secret',
        connection_status: index === 2 ? 'error' : 'connected',
        is_default: index === 0,
        is_active: index !== 2,
        truckCount: index === 1 ? 0 : 12,
      };
    }),
    selcom: {
      active: {
        name: 'HARBO-PRODUCTION-02',
        apiKey: 'HARBO-first-key-7731',
        fingerprint: 'SHA256:5f3a…91c0',
        savedAt: seed.moment(day, '07:15'),
        test: 'balance_ok',
      },
      candidate: null,
      audit: [],
    },
  };
}
