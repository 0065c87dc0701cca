/*
 * Shows the page on which the learner adds and removes a conversation's references. It holds no
 * state: the search choice and the typed text come from the parent, and the references with their
 * lock come from the hook's result. Materials already referenced are listed first; below them
 * `Materials` loads one page for the current choice. A press calls `add` or `remove`, and the rows
 * change once the hook's data does.
 */
import { useQuery } from "@tanstack/react-query";
import { inSense } from "@/i18n/fill-copy";
import { failureText } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { FullScreenPage } from "@/ui/full-screen-page";
import { Pager } from "@/ui/pager";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { Text } from "@/ui/text";
import { SearchLine } from "../../history/components/search-line";
import { zavReferenceKey } from "../../records/references";
import { type MaterialChoice, referenceMaterialsQuery } from "../queries";
import type { ConversationReferencesState, MobileZavReferencesProps } from "../use-conversation-references";
import { MaterialRow } from "./material-row";

type ReferencePickerProps = MobileZavReferencesProps & {
  references: ConversationReferencesState;
  /**
   * The search in force, which decides what is loaded. Typing alone doesn't change it, so no
   * request is made for each letter.
   */
  choice: MaterialChoice;
  /** What the search field holds: it counts once it is submitted. */
  typed: string;
  onChoose: (choice: MaterialChoice) => void;
  onType: (text: string) => void;
  onClose: () => void;
};

/**
 * The values must be scopes of `MaterialChoice`; `as const` keeps them as literals, so that
 * `onChange` hands back a scope and not just a string.
 */
const scopes = [
  { value: "favorites", label: inSense("收藏{list}") },
  { value: "personal", label: inSense("个人资料{library}") },
] as const;

/** Chooses what a conversation may read from. */
export function ReferencePicker(props: ReferencePickerProps) {
  const { references, material, readingEnabled, choice, typed, onChoose, onType, onClose } = props;
  // `error` belongs to the last change, `query.error` to loading the list, and each gets its own
  // line. Removing depends on `isLocked` alone, so it still works when the list is full or reading
  // is off, where `canAdd` is false.
  const { query, error, isLocked, canAdd, add, remove, has } = references;
  // A new search goes back to page 1, because the old page may not exist in the new results. On
  // page 3, submitting "  news " gives search "news" and page 1.
  const apply = () => onChoose({ ...choice, search: typed.trim(), page: 1 });
  return (
    <FullScreenPage title="引用资料" closeLabel={inSense("关闭{window}")} onClose={onClose}>
      {material && !has(material) && (
        <Pill label="添加当前资料引用" disabled={!canAdd} onPress={() => add(material)} />
      )}
      {references.references.map((reference) => (
        <MaterialRow
          key={zavReferenceKey(reference)}
          title={reference.title}
          action={inSense("移除引用{material}")}
          disabled={isLocked}
          onPress={() => remove(reference)}
        />
      ))}
      <FailureLine
        error={query.error}
        text={failureText(query.error)}
        retry="重新加载引用"
        onRetry={() => void query.refetch()}
      />
      <FailureLine error={error} text={failureText(error, "保存引用失败，请重试。")} />
      {!readingEnabled && <Text tone="muted">请在 Zav 设置中开启原文读取后添加引用。</Text>}
      <SegmentedControl
        label="引用资料"
        options={scopes}
        value={choice.scope}
        onChange={(scope) => onChoose({ ...choice, scope, page: 1 })}
      />
      <SearchLine
        label="搜索引用资料"
        placeholder="搜索资料"
        value={typed}
        onChangeText={onType}
        onSubmit={apply}
      />
      {readingEnabled && <Materials {...props} />}
    </FullScreenPage>
  );
}

/**
 * Mounted only while reading is enabled, so nothing is requested before that. The number of pages
 * is unknown: on page 2 the last one is given as 3 if there is more and as 2 if not, and it stays
 * undefined until data arrives.
 */
function Materials({ userId, references, choice, onChoose }: ReferencePickerProps) {
  const { data, error, isFetching, refetch } = useQuery(referenceMaterialsQuery(userId, choice));
  const { page, search } = choice;
  return (
    <>
      <FailureLine error={error} text={failureText(error)} onRetry={() => void refetch()} />
      {!data && !error && <DataState loading skeleton="list" title="加载中" />}
      {data?.items.map(({ ref, material }) => {
        // Compares by reference key, so a material that is already referenced stays in the list
        // but can't be added twice.
        const isThere = references.has(material);
        return (
          <MaterialRow
            key={ref}
            title={material.title}
            action={isThere ? "已引用" : "添加引用"}
            disabled={isThere || !references.canAdd}
            onPress={() => references.add(material)}
          />
        );
      })}
      {data?.items.length === 0 && <DataState title={search ? "没有匹配的内容" : "这里还没有内容"} />}
      <Pager
        page={page}
        last={data && (data.hasMore ? page + 1 : page)}
        label={String(page)}
        disabled={isFetching}
        onChange={(next) => onChoose({ ...choice, page: next })}
      />
    </>
  );
}
