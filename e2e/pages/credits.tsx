import { useRouter } from "expo-router";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";

/** Where the layer sends a learner without credits. */
export default function Credits() {
  const router = useRouter();
  return (
    <Page>
      <Header title="充值积分" onBack={router.back} />
    </Page>
  );
}
