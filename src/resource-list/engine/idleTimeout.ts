export interface IdleTimeout {
  renew(): void;
  end(): void;
}

/** Calls `onTimeout` if `renew` isn't called for `ms`. */
export function startIdleTimeout(ms: number, onTimeout: () => void): IdleTimeout {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  const renew = () => {
    end();
    timer = setTimeout(onTimeout, ms);
  };
  renew();
  return { renew, end };
}
