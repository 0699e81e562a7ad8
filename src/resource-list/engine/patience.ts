export interface Patience {
  renew(): void;
  end(): void;
}

/** Calls out once when nothing has renewed it for so long. */
export function startPatience(ms: number, onLost: () => void): Patience {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  const renew = () => {
    end();
    timer = setTimeout(onLost, ms);
  };
  renew();
  return { renew, end };
}
