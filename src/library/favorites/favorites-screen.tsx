import { useUserId } from "@/server/session/use-user-id";
import { Header } from "@/ui/header";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { useBack } from "@/ui/use-back";
import { FavoritesList } from "./components/favorites-list";

/** All that the learner marked, on a screen of its own. */
export function FavoritesScreen() {
  const userId = useUserId();
  const goBack = useBack("/(tabs)/library");
  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <Header title="我的收藏" onBack={goBack} />
      <FavoritesList key={userId} userId={userId} />
    </Page>
  );
}
