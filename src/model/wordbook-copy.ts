/*
 * Gives the name and description of a word book in the language of the interface, for the
 * languages in which the app carries its own wording: Japanese, Korean, German and Hindi. The
 * texts stand in one constant table, ordered first by language and then by book key.
 * localizedWordbookCopy reduces a language tag to a language code, finds that language's books and
 * then the book, both times through own, so that a miss at either step ends as undefined.
 * Undefined is therefore a normal answer and no failure: it means that the app has no wording of
 * its own for this book in this language.
 */
import { interfaceLanguageCode, type LanguageCode } from "./app-language";
import type { WordbookKey } from "./wordbooks";

/**
 * The two texts that a book shows. Both are required, so a translation cannot supply a label and
 * leave out the description: a lookup returns a full pair in one language or nothing, and a caller
 * need not combine texts of two languages. They are plain strings without placeholders. Numbers
 * and level ranges are written out by hand in each language, such as 8.000 in German and 8,000 in
 * the other three, so a change to what a book contains has to be made in each section here and in
 * the English text of wordbooks.ts.
 */
type WordbookCopy = { label: string; description: string };
/**
 * Holds one entry for each key in the list of wordbooks.ts, since WordbookKey is derived from that
 * list and Record makes the keys mandatory. A book that is added there stops this table from
 * compiling until all four languages describe it, and a book that is renamed or removed there
 * leaves an unknown key here, which the compiler rejects as well. The table's own Record holds the
 * languages to the same rule: a new language code besides en and zh needs a section. The lookup
 * goes by key, so the order of the books within a section does not matter to it.
 */
type WordbookNames = Record<WordbookKey, WordbookCopy>;

/** Chinese and English screens show the server's own names. */
export const wordbookCopyTranslations: Readonly<Record<Exclude<LanguageCode, "en" | "zh">, WordbookNames>> = {
  ja: {
    zk: {
      label: "中考（中国の高校入試）",
      description: "中国の高校入試「中考」に向けて、中学校で学ぶ英語の基本語彙を固めます。",
    },
    gk: {
      label: "高考（中国の大学入試）",
      description:
        "中国の大学入試「高考」に向けた高校レベルの語彙。読解、作文、試験によく出る表現に役立ちます。",
    },
    cet4: {
      label: "CET-4",
      description: "中国の大学英語試験 CET-4 の重要語彙。大学生活の話題、長文読解、リスニングに対応します。",
    },
    cet6: {
      label: "CET-6",
      description: "中国の大学英語試験 CET-6 の語彙。抽象的な意味の語が増え、上級の読解と作文に役立ちます。",
    },
    tem4: {
      label: "TEM-4",
      description: "中国の英語専攻生向け試験 TEM-4（4級）の重要語彙です。",
    },
    tem8: {
      label: "TEM-8",
      description: "中国の英語専攻生向け試験 TEM-8（8級）の重要語彙です。",
    },
    ky: {
      label: "考研（中国の大学院入試）",
      description:
        "中国の大学院入試「考研」の英語語彙。密度の高い長文や学術的な文章、見慣れた単語の深い意味を学べます。",
    },
    toefl: {
      label: "TOEFL",
      description: "大学生活、講義、専門分野のやり取りに必要な TOEFL の学術語彙です。",
    },
    gre: {
      label: "GRE",
      description: "抽象的な概念、学術的な内容、論理的な思考を表す GRE の上級語彙です。",
    },
    ielts: {
      label: "IELTS",
      description: "スピーキング、ライティング、リーディングで使う、学術と日常の両方の IELTS 語彙です。",
    },
    "frq-8000": {
      label: "現代英語の頻出 8,000 語",
      description:
        "現代英語のコーパスから使用頻度の高い 8,000 語を収録。今の読み物やテクノロジーの言葉を重視しています。データの版を固定しているため、学習範囲は変わりません。",
    },
    "oxford-3000": {
      label: "Oxford 3000",
      description: "英語の土台になる、役立つ基本語を集めた Oxford 3000 の語彙です。",
    },
    "oxford-5000": {
      label: "Oxford 5000",
      description: "Oxford 3000 に、Oxford 5000 の役立つ上級語を加えた語彙です。",
    },
    "longman-9000": {
      label: "Longman Communication 9000",
      description: "Longman Communication 9000 の一般的な英語語彙です。",
    },
    "cefr-a1": {
      label: "CEFR A1",
      description: "A1 レベルの語彙。あいさつ、簡単な事実、日常の用事を学べます。",
    },
    "cefr-a2": {
      label: "CEFR A2",
      description: "下のレベルを含む A1～A2 の語彙。身近な話題、日々の活動、短いやり取りに使えます。",
    },
    "cefr-b1": {
      label: "CEFR B1",
      description: "下のレベルを含む A1～B1 の語彙。よくある場面、意見、まとまりのある話に使えます。",
    },
    "cefr-b2": {
      label: "CEFR B2",
      description: "下のレベルを含む A1～B2 の語彙。詳しい話し合い、読解、議論に使えます。",
    },
    "cefr-c1": {
      label: "CEFR C1",
      description: "下のレベルを含む A1～C1 の語彙。細やかな表現、学術的な読解、複雑な考えに使えます。",
    },
    "cefr-c2": {
      label: "CEFR C2",
      description:
        "A1～C2 の語彙。辞書で CEFR レベルが付いた見出し語をすべて収録し、さらに上級の語彙を学べます。",
    },
  },
  ko: {
    zk: {
      label: "중카오(중국 고교 입학시험)",
      description: "중국의 고등학교 입학시험 ‘중카오’에 대비해 중학교 영어 기본 어휘를 탄탄하게 다져요.",
    },
    gk: {
      label: "가오카오(중국 대학 입학시험)",
      description:
        "중국의 대학 입학시험 ‘가오카오’에 나오는 고등학교 어휘로 독해, 작문, 자주 나오는 시험 표현을 익혀요.",
    },
    cet4: {
      label: "CET-4",
      description: "중국 대학생 영어 시험 CET-4의 핵심 어휘로 캠퍼스 주제, 독해 지문, 듣기를 준비해요.",
    },
    cet6: {
      label: "CET-6",
      description:
        "중국 대학생 영어 시험 CET-6의 어휘로, 추상적인 의미가 많아 고급 독해와 작문에 도움이 돼요.",
    },
    tem4: {
      label: "TEM-4",
      description: "중국의 영어 전공자 시험 TEM-4(4급)의 핵심 어휘예요.",
    },
    tem8: {
      label: "TEM-8",
      description: "중국의 영어 전공자 시험 TEM-8(8급)의 핵심 어휘예요.",
    },
    ky: {
      label: "카오옌(중국 대학원 입학시험)",
      description:
        "중국의 대학원 입학시험 ‘카오옌’의 영어 어휘로, 밀도 높은 지문과 학술적인 글, 익숙한 단어의 깊은 뜻을 익혀요.",
    },
    toefl: {
      label: "TOEFL",
      description: "캠퍼스 생활, 강의, 전공 관련 의사소통에 필요한 TOEFL 학술 어휘예요.",
    },
    gre: {
      label: "GRE",
      description: "추상적, 학술적, 논리적 표현을 담은 GRE 고급 어휘예요.",
    },
    ielts: {
      label: "IELTS",
      description: "말하기, 쓰기, 읽기에서 쓰는 학술 및 일상 상황의 IELTS 어휘예요.",
    },
    "frq-8000": {
      label: "현대 영어 빈출 어휘 8,000개",
      description:
        "현대 영어 말뭉치에서 가장 자주 쓰이는 8,000개 항목을 골랐고, 요즘 읽을거리와 기술 관련 표현에 중점을 둬요. 데이터 버전이 고정되어 학습 범위가 바뀌지 않아요.",
    },
    "oxford-3000": {
      label: "Oxford 3000",
      description: "영어의 기초를 다지는 데 유용한 Oxford 3000 핵심 단어예요.",
    },
    "oxford-5000": {
      label: "Oxford 5000",
      description: "Oxford 3000에 Oxford 5000의 유용한 고급 단어를 더했어요.",
    },
    "longman-9000": {
      label: "Longman Communication 9000",
      description: "Longman Communication 9000의 일반 영어 어휘예요.",
    },
    "cefr-a1": {
      label: "CEFR A1",
      description: "A1 수준의 어휘로 인사, 간단한 사실, 일상에 필요한 표현을 익혀요.",
    },
    "cefr-a2": {
      label: "CEFR A2",
      description: "아래 단계를 포함한 A1~A2 수준의 어휘로 익숙한 주제, 일상 활동, 짧은 대화를 익혀요.",
    },
    "cefr-b1": {
      label: "CEFR B1",
      description: "아래 단계를 포함한 A1~B1 수준의 어휘로 흔한 상황, 의견, 이어지는 말하기를 익혀요.",
    },
    "cefr-b2": {
      label: "CEFR B2",
      description: "아래 단계를 포함한 A1~B2 수준의 어휘로 자세한 토론, 독해, 논증을 익혀요.",
    },
    "cefr-c1": {
      label: "CEFR C1",
      description: "아래 단계를 포함한 A1~C1 수준의 어휘로 섬세한 표현, 학술적인 독해, 복잡한 생각을 익혀요.",
    },
    "cefr-c2": {
      label: "CEFR C2",
      description:
        "A1~C2 수준의 어휘로, 사전에서 CEFR 레벨이 붙은 모든 항목을 담아 더 높은 수준의 어휘를 공부해요.",
    },
  },
  de: {
    zk: {
      label: "Zhongkao",
      description:
        "Grundwortschatz der Mittelstufe für die Zhongkao, die Aufnahmeprüfung für die Oberschule in China.",
    },
    gk: {
      label: "Gaokao",
      description:
        "Oberstufenwortschatz für die Gaokao, die Hochschulaufnahmeprüfung in China: Lesen, Schreiben und häufige Prüfungsausdrücke.",
    },
    cet4: {
      label: "CET-4",
      description:
        "Kernwortschatz der CET-4, einer Englischprüfung für Studierende in China: Campusthemen, Lesetexte und Hörmaterial.",
    },
    cet6: {
      label: "CET-6",
      description:
        "Wortschatz der CET-6, einer Englischprüfung für Studierende in China, mit abstrakteren Bedeutungen für anspruchsvolles Lesen und Schreiben.",
    },
    tem4: {
      label: "TEM-4",
      description: "Kernwortschatz der TEM-4 (Stufe 4), der Prüfung für Anglistikstudierende in China.",
    },
    tem8: {
      label: "TEM-8",
      description: "Kernwortschatz der TEM-8 (Stufe 8), der Prüfung für Anglistikstudierende in China.",
    },
    ky: {
      label: "Kaoyan",
      description:
        "Englischwortschatz für die Kaoyan, die Aufnahmeprüfung zum Masterstudium in China: dichte Lesetexte, wissenschaftliche Prosa und vertraute Wörter mit tieferer Bedeutung.",
    },
    toefl: {
      label: "TOEFL",
      description: "Akademischer TOEFL-Wortschatz für Campusleben, Vorlesungen und Fachgespräche.",
    },
    gre: {
      label: "GRE",
      description: "Anspruchsvoller GRE-Wortschatz mit abstrakten, akademischen und logischen Ausdrücken.",
    },
    ielts: {
      label: "IELTS",
      description: "IELTS-Wortschatz für Studium und Alltag beim Sprechen, Schreiben und Lesen.",
    },
    "frq-8000": {
      label: "8.000 häufige Wörter des modernen Englisch",
      description:
        "Die 8.000 häufigsten Einträge aus einem Korpus des heutigen Englisch, mit Schwerpunkt auf modernen Texten und Technik. Eine feste Datenversion hält den Lernumfang stabil.",
    },
    "oxford-3000": {
      label: "Oxford 3000",
      description: "Die wichtigsten Wörter der Oxford 3000 als solide Grundlage für allgemeines Englisch.",
    },
    "oxford-5000": {
      label: "Oxford 5000",
      description: "Die Oxford 3000 und dazu nützliche Wörter für Fortgeschrittene aus den Oxford 5000.",
    },
    "longman-9000": {
      label: "Longman Communication 9000",
      description: "Allgemeiner englischer Wortschatz aus Longman Communication 9000.",
    },
    "cefr-a1": {
      label: "CEFR A1",
      description: "Wortschatz der Stufe A1 für Begrüßungen, einfache Angaben und alltägliche Bedürfnisse.",
    },
    "cefr-a2": {
      label: "CEFR A2",
      description:
        "Wortschatz der Stufen A1 bis A2 für vertraute Themen, den Tagesablauf und kurze Gespräche.",
    },
    "cefr-b1": {
      label: "CEFR B1",
      description:
        "Wortschatz der Stufen A1 bis B1 für häufige Situationen, Meinungen und zusammenhängendes Sprechen.",
    },
    "cefr-b2": {
      label: "CEFR B2",
      description: "Wortschatz der Stufen A1 bis B2 für ausführliche Gespräche, Lektüre und Argumentation.",
    },
    "cefr-c1": {
      label: "CEFR C1",
      description:
        "Wortschatz der Stufen A1 bis C1 für feine Nuancen, wissenschaftliche Texte und komplexe Gedanken.",
    },
    "cefr-c2": {
      label: "CEFR C2",
      description:
        "Wortschatz der Stufen A1 bis C2: alle Einträge unseres Wörterbuchs mit CEFR-Stufe, zum weiteren Ausbau für Fortgeschrittene.",
    },
  },
  hi: {
    zk: {
      label: "झोंगकाओ",
      description:
        "चीन की हाई स्कूल प्रवेश परीक्षा झोंगकाओ के लिए मिडिल स्कूल के ज़रूरी शब्द, जिनसे शब्दावली की मज़बूत नींव बनती है।",
    },
    gk: {
      label: "गाओकाओ",
      description:
        "चीन की विश्वविद्यालय प्रवेश परीक्षा गाओकाओ के लिए हाई स्कूल की शब्दावली: पढ़ना, लिखना और परीक्षा में आम अभिव्यक्तियाँ।",
    },
    cet4: {
      label: "CET-4",
      description: "चीन में कॉलेज छात्रों की अंग्रेज़ी परीक्षा CET-4 के मुख्य शब्द: कैंपस के विषय, पठन अंश और सुनने की सामग्री।",
    },
    cet6: {
      label: "CET-6",
      description:
        "चीन में कॉलेज छात्रों की अंग्रेज़ी परीक्षा CET-6 की शब्दावली, जिसमें उन्नत पढ़ने और लिखने के लिए ज़्यादा अमूर्त अर्थ हैं।",
    },
    tem4: {
      label: "TEM-4",
      description: "चीन में अंग्रेज़ी के विद्यार्थियों की परीक्षा TEM-4 (स्तर 4) की मुख्य शब्दावली।",
    },
    tem8: {
      label: "TEM-8",
      description: "चीन में अंग्रेज़ी के विद्यार्थियों की परीक्षा TEM-8 (स्तर 8) की मुख्य शब्दावली।",
    },
    ky: {
      label: "काओयान",
      description:
        "चीन की स्नातकोत्तर प्रवेश परीक्षा काओयान की अंग्रेज़ी शब्दावली: गहन पठन, अकादमिक गद्य और जाने-पहचाने शब्दों के गहरे अर्थ।",
    },
    toefl: {
      label: "TOEFL",
      description: "कैंपस जीवन, व्याख्यानों और विषय से जुड़ी बातचीत के लिए TOEFL की अकादमिक शब्दावली।",
    },
    gre: {
      label: "GRE",
      description: "अमूर्त, अकादमिक और तार्किक अभिव्यक्तियों वाली GRE की उन्नत शब्दावली।",
    },
    ielts: {
      label: "IELTS",
      description: "बोलने, लिखने और पढ़ने में अकादमिक और रोज़मर्रा के संदर्भों के लिए IELTS की शब्दावली।",
    },
    "frq-8000": {
      label: "आधुनिक अंग्रेज़ी के 8,000 प्रचलित शब्द",
      description:
        "समकालीन अंग्रेज़ी पाठों के संग्रह से चुने गए 8,000 सबसे प्रचलित शब्द, जिनमें आधुनिक पठन और तकनीक की भाषा पर ज़ोर है। डेटा का संस्करण तय है, इसलिए सीखने का दायरा नहीं बदलता।",
    },
    "oxford-3000": {
      label: "Oxford 3000",
      description: "सामान्य अंग्रेज़ी की नींव के लिए Oxford 3000 के सबसे उपयोगी मुख्य शब्द।",
    },
    "oxford-5000": {
      label: "Oxford 5000",
      description: "Oxford 3000 के साथ Oxford 5000 के उपयोगी उन्नत शब्द।",
    },
    "longman-9000": {
      label: "Longman Communication 9000",
      description: "Longman Communication 9000 की सामान्य अंग्रेज़ी शब्दावली।",
    },
    "cefr-a1": {
      label: "CEFR A1",
      description: "A1 स्तर की शब्दावली: अभिवादन, सरल जानकारी और रोज़मर्रा की ज़रूरतें।",
    },
    "cefr-a2": {
      label: "CEFR A2",
      description: "निचले स्तर सहित A1 से A2 की शब्दावली: परिचित विषय, दैनिक गतिविधियाँ और छोटी बातचीत।",
    },
    "cefr-b1": {
      label: "CEFR B1",
      description: "निचले स्तरों सहित A1 से B1 की शब्दावली: आम स्थितियाँ, राय और सिलसिलेवार बातचीत।",
    },
    "cefr-b2": {
      label: "CEFR B2",
      description: "निचले स्तरों सहित A1 से B2 की शब्दावली: विस्तृत चर्चा, पठन और तर्क।",
    },
    "cefr-c1": {
      label: "CEFR C1",
      description: "निचले स्तरों सहित A1 से C1 की शब्दावली: बारीक अभिव्यक्ति, अकादमिक पठन और जटिल विचार।",
    },
    "cefr-c2": {
      label: "CEFR C2",
      description: "A1 से C2 की शब्दावली: हमारे शब्दकोश के CEFR स्तर वाले सभी शब्द, और आगे की उन्नत शब्दावली के लिए।",
    },
  },
};

/**
 * Reads an entry only if the table itself holds it. A plain table[key] also reaches what objects
 * inherit: for the key "constructor" or "toString" it would return a function, which the caller
 * would then take for a book's texts. Object.hasOwn answers false for those, and the result is
 * undefined, just as for a key that is absent. The check matters because a book's key arrives here
 * as a plain string that nothing in this lookup has compared with the known ones. The table
 * parameter accepts string keys in general, so the one helper serves both the languages and the
 * books.
 */
const own = <Value>(table: Readonly<Record<string, Value>>, key: string) =>
  Object.hasOwn(table, key) ? table[key] : undefined;

/** A book's name and description in the interface language, where this app knows them better than the server. */
export function localizedWordbookCopy(key: string, language = "en-US"): WordbookCopy | undefined {
  // The table has sections for ja, ko, de and hi, so books is undefined for the codes en and zh.
  // The same happens when interfaceLanguageCode yields no code: own needs some string to ask for,
  // and the fallback is not a key of the table. Neither case throws; the next line passes the
  // undefined on. The type argument states what a section holds, because the code may be one that
  // the table's own type leaves out. A language that gains a section is found here without any
  // change to this function.
  const books = own<WordbookNames>(wordbookCopyTranslations, interfaceLanguageCode(language) ?? "");
  // The second lookup runs only with a section in hand; otherwise the undefined from above is the
  // result. A key that the section lacks gives undefined too, so a book unknown to this app does
  // no harm. For the language code de, "gk" gives the label "Gaokao" with its German description,
  // and "gk-2" gives undefined. What comes back is the table's own entry and no copy. Callers must
  // not write to it, since the change would show in later lookups: Readonly covers just the outer
  // level of the table, and only at compile time.
  return books && own<WordbookCopy>(books, key);
}
