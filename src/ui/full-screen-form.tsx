import type { ReactNode } from "react";
import { FullScreenPage } from "./full-screen-page";

type FullScreenFormProps = {
  title: string;
  /** While something runs the form can't be left. */
  locked: boolean;
  onClose: () => void;
  children: ReactNode;
};

/** A form over the whole window, for work that is either saved or dropped. */
export const FullScreenForm = (props: FullScreenFormProps) => <FullScreenPage closeLabel="取消" {...props} />;
