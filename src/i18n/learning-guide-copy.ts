/*
 * Holds the long texts of the learning guides, apart from the short copy that is looked up by its
 * Chinese wording. The CEFR guide is written out here as one complete object for each interface
 * language, and its type makes a missing language or field a compile error. The closing export
 * sets it beside the review guide, whose texts come from a module per language. A reader picks the
 * guide first, then the language, then the field. All of it is plain data, created once and shared
 * by whoever imports it, so it must not be changed at run time.
 */
import type { AppLanguage } from "@/model/app-language";
import { german } from "./review-guide/german";
import { hindi } from "./review-guide/hindi";
import { japanese } from "./review-guide/japanese";
import { korean } from "./review-guide/korean";

/**
 * What the guide says about one level. The name is a short label, the descriptor a paragraph of
 * full sentences. The exam and IELTS lines carry their own prefix, as in "IELTS: 5.5-6.5", so a
 * heading added in front would repeat it. A1 and A2 have no usual IELTS score; their line says so
 * in words and is not left empty, which lets the field stay a required string. Code that wants a
 * number cannot count on finding one there.
 */
type LevelCopy = { name: string; descriptor: string; exam: string; ielts: string };

/**
 * The whole CEFR guide in one language. No field is optional, so there is no falling back to
 * English for a single text: a new field has to be written in all six languages before the code
 * compiles. The compiler checks only that a string is there, not that it says the same as the
 * others, so a change of meaning in one language has to be carried over to the rest by hand.
 */
export type CefrGuideCopy = {
  /**
   * Spells out the abbreviation CEFR and says what the levels are for: where the learner stands,
   * how hard some content is, and what to aim for next. The German text also gives the
   * abbreviation GER, which is the usual one there. The range A1 to C2 is written into the
   * sentence, so it has to agree with the keys of the levels below.
   */
  intro: string;
  /** On the sources. */
  tableDescription: string;
  /**
   * The three stages are the broad bands of the CEFR, each covering two levels: A for basic, B for
   * independent, C for proficient. That grouping is not recorded in this type, so whoever shows
   * the stages has to pair them with the levels. The wording follows the language: English,
   * Chinese, Japanese and Korean name the user, as in "Basic user", while German and Hindi name
   * the use of the language, as in "Elementare Sprachverwendung".
   */
  stageBasic: string;
  stageIndependent: string;
  stageProficient: string;
  /**
   * The keys are lower case, while the texts write the levels in capitals, so a level held as "B2"
   * has to become "b2" before it is looked up. With a key of this type the result is a full entry,
   * and no check for undefined is needed. Each language lists the levels from a1 up to c2, and
   * going through the object's keys keeps that order, so moving an entry would also move it for
   * code that walks the keys.
   */
  levels: Record<"a1" | "a2" | "b1" | "b2" | "c1" | "c2", LevelCopy>;
};

/**
 * Keyed by the full tag, unlike the unit names of durations, which use the bare code: "de-DE"
 * finds the German guide, "de" finds nothing. For example, cefr["de-DE"].levels.b1 has the name
 * "Mittelstufe" and the IELTS line "IELTS: 4.0-5.0". The scores are repeated in all six languages
 * and agree: 4.0-5.0 for B1, 5.5-6.5 for B2, 7.0-8.0 for C1 and 8.5-9.0 for C2. The ranges rise in
 * half points without overlapping, so moving one limit touches its neighbour as well, in every
 * language.
 */
const cefr: Record<AppLanguage, CefrGuideCopy> = {
  "en-US": {
    intro:
      "Brimvex describes language ability with the CEFR, the Common European Framework of Reference for Languages. Its levels, A1 to C2, help you see where you stand, how difficult a text or a video is, and what to aim for next. The CEFR is an international standard that is also used to compare examinations and qualifications.",
    tableDescription:
      "The ability descriptions follow the Council of Europe's CEFR Global Scale. The exam comparisons refer to material from Cambridge English and IELTS. They are approximate, and the scores are for reference only.",
    stageBasic: "Basic user",
    stageIndependent: "Independent user",
    stageProficient: "Proficient user",
    levels: {
      a1: {
        name: "Beginner",
        descriptor:
          "You understand and use everyday expressions and very simple sentences about what you need right now. You can introduce yourself and ask and answer questions such as where somebody lives. A conversation works as long as the other person speaks slowly and helps.",
        exam: "Cambridge English: A1 Movers",
        ielts: "IELTS: no commonly used score comparison",
      },
      a2: {
        name: "Elementary",
        descriptor:
          "You understand common expressions about yourself, your family, shopping, work and your surroundings. You manage short exchanges on familiar matters, and you describe your background and your needs in simple words.",
        exam: "Cambridge English: A2 Key (KET)",
        ielts: "IELTS: no commonly used score comparison",
      },
      b1: {
        name: "Intermediate",
        descriptor:
          "You follow the main points of clear speech and texts about work, school and free time. You cope with most situations on a journey. You can talk about experiences, hopes and plans, and briefly give reasons for your opinions.",
        exam: "Cambridge English: B1 Preliminary (PET)",
        ielts: "IELTS: 4.0-5.0",
      },
      b2: {
        name: "Upper intermediate",
        descriptor:
          "You grasp the main ideas of demanding texts, including discussions in your own field. You talk with native speakers fluently enough that it is no strain for either side. You express yourself clearly on many subjects and weigh up the advantages and disadvantages of a choice.",
        exam: "Cambridge English: B2 First (FCE)",
        ielts: "IELTS: 5.5-6.5",
      },
      c1: {
        name: "Advanced",
        descriptor:
          "You understand long, demanding texts and notice what is only implied. You speak fluently, without often searching for words. You use the language flexibly in everyday life, study and work, and write clear, well-structured texts on complex subjects.",
        exam: "Cambridge English: C1 Advanced (CAE)",
        ielts: "IELTS: 7.0-8.0",
      },
      c2: {
        name: "Proficient",
        descriptor:
          "You understand practically everything you hear or read with ease. You bring together information from different sources and retell its arguments as one coherent whole. You express yourself spontaneously and precisely, down to fine shades of meaning.",
        exam: "Cambridge English: C2 Proficiency (CPE)",
        ielts: "IELTS: 8.5-9.0",
      },
    },
  },
  "zh-CN": {
    intro:
      "Brimvex 用 CEFR（欧洲语言共同参考框架）来描述语言水平。从 A1 到 C2 的等级可以帮助你了解自己现在的能力、内容的难度和接下来的目标。CEFR 是国际通用的标准，也用来对照各类考试和证书。",
    tableDescription:
      "能力描述参照欧洲委员会的 CEFR 总体量表，考试对照参考 Cambridge English 和 IELTS 的资料。对应关系只是大致的，分数仅供参考。",
    stageBasic: "基础使用者",
    stageIndependent: "独立使用者",
    stageProficient: "熟练使用者",
    levels: {
      a1: {
        name: "入门",
        descriptor:
          "能听懂并使用日常用语和非常简单的句子，应对眼前的具体需要。能介绍自己，也能询问和回答住在哪里这类问题。只要对方说得慢并愿意帮忙，就能进行简单的交流。",
        exam: "Cambridge English: A1 Movers / 入门级少儿英语测试",
        ielts: "IELTS: 暂无常用分数对应",
      },
      a2: {
        name: "初级",
        descriptor:
          "能理解与自己密切相关的常用表达，例如个人和家庭情况、购物、工作和周围环境。能就熟悉的事情进行简短交流，并用简单的话说明自己的情况和需要。",
        exam: "Cambridge English: A2 Key（KET）",
        ielts: "IELTS: 暂无常用分数对应",
      },
      b1: {
        name: "中级",
        descriptor:
          "能理解工作、学习和休闲话题中清楚表达的要点。旅行时能应对大多数情况。能讲述经历、愿望和计划，并简要说明自己观点的理由。",
        exam: "Cambridge English: B1 Preliminary（PET）",
        ielts: "IELTS: 4.0-5.0",
      },
      b2: {
        name: "中高级",
        descriptor:
          "能抓住较难文章的主要内容，包括自己专业领域的讨论。与母语者交流足够流利，双方都不觉得吃力。能就许多话题清楚地表达看法，并权衡一种选择的利弊。",
        exam: "Cambridge English: B2 First（FCE）",
        ielts: "IELTS: 5.5-6.5",
      },
      c1: {
        name: "高级",
        descriptor:
          "能理解较长、较难的文章，并读出言外之意。表达流利，很少需要费力找词。在生活、学习和工作中都能灵活运用语言，并能就复杂的主题写出清楚、有条理的文章。",
        exam: "Cambridge English: C1 Advanced（CAE）",
        ielts: "IELTS: 7.0-8.0",
      },
      c2: {
        name: "精通",
        descriptor:
          "几乎能毫不费力地理解听到和读到的一切。能综合不同来源的信息，把其中的论点连贯地复述出来。能自如、准确地表达自己，并区分细微的含义差别。",
        exam: "Cambridge English: C2 Proficiency（CPE）",
        ielts: "IELTS: 8.5-9.0",
      },
    },
  },
  "ja-JP": {
    intro:
      "Brimvex では、語学力を CEFR（ヨーロッパ言語共通参照枠）で表します。A1 から C2 までのレベルは、今の自分の力、コンテンツの難しさ、次の目標を知る手がかりになります。CEFR は国際的な基準で、試験や資格を比べるときにも使われています。",
    tableDescription:
      "能力の説明は、欧州評議会の CEFR「全体的な尺度」に沿っています。試験との対応は Cambridge English と IELTS の資料を参考にしています。対応はおおよそのもので、スコアは目安です。",
    stageBasic: "基礎段階の言語使用者",
    stageIndependent: "自立した言語使用者",
    stageProficient: "熟達した言語使用者",
    levels: {
      a1: {
        name: "入門",
        descriptor:
          "今すぐ必要なことについて、日常の表現やごく簡単な文を理解して使えます。自己紹介ができ、どこに住んでいるかといった質問をしたり答えたりできます。相手がゆっくり話して助けてくれれば、会話が成り立ちます。",
        exam: "Cambridge English: A1 Movers",
        ielts: "IELTS: 一般的なスコアの目安はありません",
      },
      a2: {
        name: "初級",
        descriptor:
          "自分や家族のこと、買い物、仕事、身の回りについてのよく使う表現がわかります。慣れた話題なら短いやり取りができ、自分の背景や必要なことを簡単な言葉で説明できます。",
        exam: "Cambridge English: A2 Key（KET）",
        ielts: "IELTS: 一般的なスコアの目安はありません",
      },
      b1: {
        name: "中級",
        descriptor:
          "仕事、学校、余暇などについて、はっきりした話や文章の要点がわかります。旅行中のたいていの場面に対応できます。経験や希望、計画について話し、意見の理由を短く説明できます。",
        exam: "Cambridge English: B1 Preliminary（PET）",
        ielts: "IELTS: 4.0-5.0",
      },
      b2: {
        name: "中上級",
        descriptor:
          "自分の専門分野の議論も含め、難しめの文章の主な内容をつかめます。母語話者とも、お互いに無理のない流暢さで話せます。幅広い話題について自分の考えをはっきり伝え、選択肢の長所と短所を比べられます。",
        exam: "Cambridge English: B2 First（FCE）",
        ielts: "IELTS: 5.5-6.5",
      },
      c1: {
        name: "上級",
        descriptor:
          "長くて難しい文章を理解し、言外の意味にも気づきます。言葉を探して詰まることはほとんどなく、流暢に話せます。生活、学業、仕事で言葉を柔軟に使い、複雑なテーマについて構成の整った明快な文章を書けます。",
        exam: "Cambridge English: C1 Advanced（CAE）",
        ielts: "IELTS: 7.0-8.0",
      },
      c2: {
        name: "熟達",
        descriptor:
          "聞いたり読んだりするほぼすべてのことを楽に理解できます。さまざまな情報をまとめ、その論点を筋の通った形で伝え直せます。細かな意味の違いまで、自然に、正確に表現できます。",
        exam: "Cambridge English: C2 Proficiency（CPE）",
        ielts: "IELTS: 8.5-9.0",
      },
    },
  },
  "ko-KR": {
    intro:
      "Brimvex는 언어 능력을 CEFR(유럽 언어 공통 참조 기준)로 나타내요. A1부터 C2까지의 레벨을 보면 지금 내 실력과 콘텐츠의 난이도, 다음 목표를 알 수 있어요. CEFR은 시험과 자격을 비교할 때도 쓰이는 국제 기준이에요.",
    tableDescription:
      "능력 설명은 유럽 평의회의 CEFR 총괄 척도를 따랐고, 시험 비교는 Cambridge English와 IELTS 자료를 참고했어요. 비교는 대략적인 것이며 점수는 참고용이에요.",
    stageBasic: "기초 언어 사용자",
    stageIndependent: "자립적 언어 사용자",
    stageProficient: "숙달된 언어 사용자",
    levels: {
      a1: {
        name: "입문",
        descriptor:
          "당장 필요한 일에 관한 일상 표현과 아주 간단한 문장을 이해하고 쓸 수 있어요. 자기소개를 하고, 어디에 사는지 같은 질문을 주고받을 수 있어요. 상대방이 천천히 말하며 도와주면 대화가 돼요.",
        exam: "Cambridge English: A1 Movers",
        ielts: "IELTS: 널리 쓰이는 점수 기준 없음",
      },
      a2: {
        name: "초급",
        descriptor:
          "나와 가족, 쇼핑, 일, 주변 환경에 관해 자주 쓰는 표현을 이해해요. 익숙한 일에 대해 짧게 이야기를 나누고, 내 배경과 필요한 것을 쉬운 말로 설명할 수 있어요.",
        exam: "Cambridge English: A2 Key (KET)",
        ielts: "IELTS: 널리 쓰이는 점수 기준 없음",
      },
      b1: {
        name: "중급",
        descriptor:
          "일, 학교, 여가에 관한 분명한 말과 글의 요점을 이해해요. 여행 중에 생기는 상황에 대부분 대처할 수 있어요. 경험과 희망, 계획을 이야기하고 의견의 이유를 짧게 말할 수 있어요.",
        exam: "Cambridge English: B1 Preliminary (PET)",
        ielts: "IELTS: 4.0-5.0",
      },
      b2: {
        name: "중상급",
        descriptor:
          "내 전문 분야의 토론을 포함해 꽤 어려운 글의 주요 내용을 파악해요. 원어민과도 서로 부담 없이 유창하게 이야기할 수 있어요. 여러 주제에 대해 생각을 분명히 밝히고 선택의 장단점을 따져 볼 수 있어요.",
        exam: "Cambridge English: B2 First (FCE)",
        ielts: "IELTS: 5.5-6.5",
      },
      c1: {
        name: "고급",
        descriptor:
          "길고 어려운 글을 이해하고 숨은 뜻도 알아차려요. 단어를 찾느라 머뭇거리는 일이 거의 없이 유창하게 말해요. 생활, 학업, 일에서 언어를 유연하게 쓰고, 복잡한 주제에 대해 짜임새 있고 명확한 글을 쓸 수 있어요.",
        exam: "Cambridge English: C1 Advanced (CAE)",
        ielts: "IELTS: 7.0-8.0",
      },
      c2: {
        name: "최상급",
        descriptor:
          "듣거나 읽는 거의 모든 것을 쉽게 이해해요. 여러 곳에서 얻은 정보를 모아 논점을 조리 있게 다시 전달할 수 있어요. 미묘한 의미 차이까지 자연스럽고 정확하게 표현해요.",
        exam: "Cambridge English: C2 Proficiency (CPE)",
        ielts: "IELTS: 8.5-9.0",
      },
    },
  },
  "de-DE": {
    intro:
      "Brimvex beschreibt Sprachkenntnisse mit dem CEFR, dem Gemeinsamen Europäischen Referenzrahmen für Sprachen (GER). Die Niveaus A1 bis C2 zeigen dir, wo du stehst, wie schwierig ein Inhalt ist und welches Ziel als Nächstes passt. Der CEFR ist ein internationaler Standard, mit dem auch Prüfungen und Abschlüsse verglichen werden.",
    tableDescription:
      "Die Beschreibungen folgen der Globalskala des Europarats. Die Vergleiche mit Prüfungen stützen sich auf Unterlagen von Cambridge English und IELTS. Sie gelten nur ungefähr, und die Punktzahlen dienen der Orientierung.",
    stageBasic: "Elementare Sprachverwendung",
    stageIndependent: "Selbstständige Sprachverwendung",
    stageProficient: "Kompetente Sprachverwendung",
    levels: {
      a1: {
        name: "Einstieg",
        descriptor:
          "Du verstehst und verwendest alltägliche Ausdrücke und ganz einfache Sätze über das, was du gerade brauchst. Du kannst dich vorstellen und Fragen stellen und beantworten, zum Beispiel danach, wo jemand wohnt. Ein Gespräch gelingt, wenn dein Gegenüber langsam spricht und dir hilft.",
        exam: "Cambridge English: A1 Movers",
        ielts: "IELTS: kein üblicher Vergleichswert",
      },
      a2: {
        name: "Grundlagen",
        descriptor:
          "Du verstehst häufige Ausdrücke zu dir und deiner Familie, zum Einkaufen, zur Arbeit und zu deiner Umgebung. Du kommst in kurzen Gesprächen über Vertrautes zurecht und beschreibst mit einfachen Worten deine Herkunft und was du brauchst.",
        exam: "Cambridge English: A2 Key (KET)",
        ielts: "IELTS: kein üblicher Vergleichswert",
      },
      b1: {
        name: "Mittelstufe",
        descriptor:
          "Du verstehst die Hauptpunkte, wenn es in klarer Sprache um Arbeit, Schule oder Freizeit geht. Auf Reisen kommst du in den meisten Situationen zurecht. Du kannst von Erfahrungen, Hoffnungen und Plänen erzählen und deine Meinung kurz begründen.",
        exam: "Cambridge English: B1 Preliminary (PET)",
        ielts: "IELTS: 4.0-5.0",
      },
      b2: {
        name: "Gute Mittelstufe",
        descriptor:
          "Du erfasst die Hauptgedanken anspruchsvoller Texte, auch in Diskussionen aus deinem Fachgebiet. Mit Muttersprachlern sprichst du so fließend, dass es für beide Seiten nicht anstrengend ist. Du drückst dich zu vielen Themen klar aus und wägst Vor- und Nachteile ab.",
        exam: "Cambridge English: B2 First (FCE)",
        ielts: "IELTS: 5.5-6.5",
      },
      c1: {
        name: "Fortgeschritten",
        descriptor:
          "Du verstehst lange, anspruchsvolle Texte und merkst auch, was nur zwischen den Zeilen steht. Du sprichst fließend und suchst selten nach Worten. Du setzt die Sprache im Alltag, im Studium und im Beruf flexibel ein und schreibst klare, gut aufgebaute Texte über komplexe Themen.",
        exam: "Cambridge English: C1 Advanced (CAE)",
        ielts: "IELTS: 7.0-8.0",
      },
      c2: {
        name: "Nahezu muttersprachlich",
        descriptor:
          "Du verstehst praktisch alles, was du hörst oder liest, ohne Mühe. Du führst Informationen aus verschiedenen Quellen zusammen und gibst ihre Argumente zusammenhängend wieder. Du drückst dich spontan und genau aus, bis in feine Bedeutungsunterschiede.",
        exam: "Cambridge English: C2 Proficiency (CPE)",
        ielts: "IELTS: 8.5-9.0",
      },
    },
  },
  "hi-IN": {
    intro:
      "Brimvex भाषा की क्षमता को CEFR (भाषाओं के लिए साझा यूरोपीय संदर्भ ढाँचा) से बताता है। A1 से C2 तक के स्तर यह समझने में मदद करते हैं कि आप अभी कहाँ हैं, कोई सामग्री कितनी कठिन है और अगला लक्ष्य क्या हो। CEFR एक अंतरराष्ट्रीय मानक है, जिससे परीक्षाओं और प्रमाणपत्रों की तुलना भी की जाती है।",
    tableDescription:
      "क्षमता के विवरण यूरोप परिषद के CEFR वैश्विक पैमाने पर आधारित हैं। परीक्षाओं की तुलना के लिए Cambridge English और IELTS की सामग्री देखी गई है। यह तुलना मोटे तौर पर है और अंक सिर्फ़ संदर्भ के लिए हैं।",
    stageBasic: "बुनियादी प्रयोग",
    stageIndependent: "स्वतंत्र प्रयोग",
    stageProficient: "कुशल प्रयोग",
    levels: {
      a1: {
        name: "शुरुआती",
        descriptor:
          "आप रोज़मर्रा की बातें और बहुत सरल वाक्य समझते और बोलते हैं, जिनसे तुरंत की ज़रूरतें पूरी होती हैं। आप अपना परिचय दे सकते हैं और कोई कहाँ रहता है, ऐसे सवाल पूछ और उनके जवाब दे सकते हैं। सामने वाला धीरे बोले और मदद करे, तो बातचीत हो जाती है।",
        exam: "Cambridge English: A1 Movers",
        ielts: "IELTS: कोई प्रचलित अंक-तुलना नहीं",
      },
      a2: {
        name: "प्राथमिक",
        descriptor:
          "आप अपने और परिवार, खरीदारी, काम और आसपास से जुड़ी आम बातें समझते हैं। आप जाने-पहचाने विषयों पर छोटी बातचीत कर लेते हैं और अपने बारे में और अपनी ज़रूरतें सरल शब्दों में बता सकते हैं।",
        exam: "Cambridge English: A2 Key (KET)",
        ielts: "IELTS: कोई प्रचलित अंक-तुलना नहीं",
      },
      b1: {
        name: "मध्यम",
        descriptor:
          "आप काम, पढ़ाई और फ़ुर्सत के विषयों पर साफ़ कही या लिखी बात के मुख्य बिंदु समझते हैं। सफ़र में ज़्यादातर स्थितियाँ सँभाल लेते हैं। आप अनुभव, उम्मीदें और योजनाएँ बता सकते हैं और अपनी राय की वजह संक्षेप में दे सकते हैं।",
        exam: "Cambridge English: B1 Preliminary (PET)",
        ielts: "IELTS: 4.0-5.0",
      },
      b2: {
        name: "उच्च-मध्यम",
        descriptor:
          "आप कठिन पाठों के मुख्य विचार समझ लेते हैं, अपने क्षेत्र की चर्चाएँ भी। मातृभाषियों से आप इतनी सहजता से बात करते हैं कि किसी को मेहनत नहीं लगती। आप कई विषयों पर अपनी बात साफ़ रखते हैं और किसी विकल्प के फ़ायदे-नुकसान तौल सकते हैं।",
        exam: "Cambridge English: B2 First (FCE)",
        ielts: "IELTS: 5.5-6.5",
      },
      c1: {
        name: "उन्नत",
        descriptor:
          "आप लंबे और कठिन पाठ समझते हैं और अनकहा अर्थ भी पकड़ लेते हैं। आप धाराप्रवाह बोलते हैं और शब्द कम ही ढूँढने पड़ते हैं। जीवन, पढ़ाई और काम में आप भाषा का लचीला इस्तेमाल करते हैं और जटिल विषयों पर साफ़, सुगठित लेख लिखते हैं।",
        exam: "Cambridge English: C1 Advanced (CAE)",
        ielts: "IELTS: 7.0-8.0",
      },
      c2: {
        name: "प्रवीण",
        descriptor:
          "आप जो कुछ सुनते या पढ़ते हैं, लगभग सब आसानी से समझ लेते हैं। अलग-अलग स्रोतों की जानकारी जोड़कर आप उसके तर्क एक सिलसिले में बता सकते हैं। आप सहज और सटीक ढंग से बोलते हैं और अर्थ के बारीक फ़र्क भी दिखा पाते हैं।",
        exam: "Cambridge English: C2 Proficiency (CPE)",
        ielts: "IELTS: 8.5-9.0",
      },
    },
  },
};

/** The guides that explain how learning works here: long texts, complete in every language. */
export const learningGuideCopy = {
  cefr,
  /** Its English and Chinese stand in `review-guides.ts`, which puts all six together. */
  review: { "ja-JP": japanese, "ko-KR": korean, "de-DE": german, "hi-IN": hindi },
};
