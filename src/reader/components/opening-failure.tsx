import { CopyInstead } from "@/library/offline/copy-instead";
import { failureText } from "@/server/transport/failure-text";
import { readServerErrorData } from "@/server/transport/server-error";
import { DataState } from "@/ui/data-state";

/** Whether the document is gone, or not this learner's to read. */
export function isRefused(error: unknown) {
  const { code } = readServerErrorData(error);
  return code === "NOT_FOUND" || code === "FORBIDDEN";
}

type OpeningFailureProps = {
  /** The document whose copy on this device may stand in; absent where that is what did not open. */
  id?: string;
  error: unknown;
  /** Says what to do where there is no error. */
  otherwise: string;
  onRetry?: () => void;
};

/** Stands in place of a document that does not open. A refusal would be the same at a second try. */
export const OpeningFailure = ({ id, error, otherwise, onRetry }: OpeningFailureProps) =>
  isRefused(error) ? (
    <DataState title="文档不可用" detail="请确认当前账号可以访问此文档。" />
  ) : (
    <>
      {id && <CopyInstead kind="document" id={id} />}
      <DataState title="无法打开文档" detail={error ? failureText(error) : otherwise} onRetry={onRetry} />
    </>
  );
