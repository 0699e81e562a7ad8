import { createListeners } from '@/platform/listeners';

/** Tells the address of every write that may have changed something: of all but those that were refused. */
export const writesOver = createListeners<[address: string]>();

let underWay = 0;

export const isWriting = () => underWay > 0;

/** Counts a write until it is over, and tells of it then. */
export async function tellWrite<Reply>(address: string, writing: Promise<Reply>): Promise<Reply> {
  underWay += 1;
  try {
    return await writing;
  } finally {
    underWay -= 1;
    writesOver.tell(address);
  }
}
