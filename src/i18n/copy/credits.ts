import type { CopyTable } from "../copy-table";

/** What AI work costs, beside the buttons that start it. */
export const creditsCopy: CopyTable = {
  积分加载失败: {
    en: "Could not load your credits",
    ja: "クレジットを読み込めませんでした",
    ko: "크레딧을 불러오지 못했어요",
    de: "Credits konnten nicht geladen werden",
    hi: "क्रेडिट लोड नहीं हो सके",
  },
  "正在读取积分…": {
    en: "Loading your credits…",
    ja: "クレジットを読み込み中…",
    ko: "크레딧을 불러오는 중…",
    de: "Credits werden geladen…",
    hi: "क्रेडिट लोड हो रहे हैं…",
  },
  "AI 生成暂时暂停": {
    en: "AI generation is paused for now",
    ja: "AI 生成は一時停止しています",
    ko: "AI 생성이 잠시 중단되었어요",
    de: "KI-Funktionen sind gerade pausiert",
    hi: "AI जनरेशन अभी रुका हुआ है",
  },
  "积分不足，已有内容仍可免费查看": {
    en: "Not enough credits. You can still view existing content for free.",
    ja: "クレジットが不足しています。作成済みの内容は引き続き無料で見られます。",
    ko: "크레딧이 부족해요. 이미 만든 내용은 계속 무료로 볼 수 있어요.",
    de: "Nicht genug Credits. Vorhandene Inhalte kannst du weiterhin kostenlos ansehen.",
    hi: "क्रेडिट कम हैं। पहले से मौजूद सामग्री आप अब भी मुफ़्त देख सकते हैं।",
  },
  "免费领取今天的 {credits} 积分": {
    en: "Claim today's {credits} free credits",
    ja: "今日の無料クレジット {credits} を受け取る",
    ko: "오늘의 무료 크레딧 {credits}개 받기",
    de: "Heutige {credits} Gratis-Credits abholen",
    hi: "आज के {credits} मुफ़्त क्रेडिट लें",
  },
  充值积分: {
    en: "Get more credits",
    ja: "クレジットを追加",
    ko: "크레딧 충전",
    de: "Credits aufladen",
    hi: "क्रेडिट जोड़ें",
  },
  重新读取积分: {
    en: "Reload credits",
    ja: "クレジットを再読み込み",
    ko: "크레딧 다시 불러오기",
    de: "Credits neu laden",
    hi: "क्रेडिट फिर से लोड करें",
  },
  "消耗查询失败，请重试": {
    en: "Could not check the cost. Try again.",
    ja: "消費量を確認できませんでした。もう一度お試しください。",
    ko: "사용량을 확인하지 못했어요. 다시 시도해 주세요.",
    de: "Der Verbrauch konnte nicht abgefragt werden. Versuche es erneut.",
    hi: "खर्च का पता नहीं चल सका। फिर से कोशिश करें।",
  },
  "正在核对实际消耗…": {
    en: "Checking the actual cost…",
    ja: "実際の消費量を確認中…",
    ko: "실제 사용량을 확인하는 중…",
    de: "Tatsächlicher Verbrauch wird geprüft…",
    hi: "असल खर्च जाँचा जा रहा है…",
  },
  "部分用量未返回，该部分未估算扣费。": {
    en: "Some usage was not reported. Nothing was charged for that part.",
    ja: "一部の使用量が報告されなかったため、その分は請求されていません。",
    ko: "일부 사용량이 집계되지 않아 그 부분은 차감되지 않았어요.",
    de: "Ein Teil der Nutzung wurde nicht gemeldet und daher nicht berechnet.",
    hi: "कुछ उपयोग की जानकारी नहीं मिली, इसलिए उसका शुल्क नहीं लिया गया।",
  },
  重新查询消耗: {
    en: "Check the cost again",
    ja: "消費量をもう一度確認",
    ko: "사용량 다시 확인",
    de: "Verbrauch erneut abfragen",
    hi: "खर्च फिर से देखें",
  },
  "本次实际消耗 {credits} 积分": {
    en: "Actual use: {credits} credits",
    ja: "今回の実際の使用量：{credits} クレジット",
    ko: "이번 실제 사용량: {credits}크레딧",
    de: "Tatsächlich verbraucht: {credits} Credits",
    hi: "इस बार असल खर्च: {credits} क्रेडिट",
  },
};
