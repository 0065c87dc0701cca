import type { FunctionComponent } from "react";
import type {
  MobileZavHistoryImageProps,
  MobileZavImageDraftsProps,
  UseMobileZavImageDraft,
} from "../contracts";

// Where the conversation shows what its neighbours build. Each of these is mounted already, with all that it is given:
// whoever lands a piece puts its import in the place of the empty one. The last to land removes this file.

const NotThere = () => null;

// In the composer: components/composer.tsx and composer-tools.tsx
export const MobileZavImageDrafts: FunctionComponent<MobileZavImageDraftsProps> = NotThere;

// In a message: components/message-parts.tsx
export const MobileZavHistoryImage: FunctionComponent<MobileZavHistoryImageProps> = NotThere;

// Asked by the view: use-conversation-view.ts
const nothing = () => {};

export const useMobileZavImageDraft: UseMobileZavImageDraft = () => ({
  items: [],
  ready: true,
  picking: false,
  pick: nothing,
  retry: nothing,
  remove: nothing,
  attachments: () => [],
  release: nothing,
  clear: nothing,
});
