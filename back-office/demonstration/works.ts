/*
 * Writes a company's price schedules, articles and dated price lines into the register, and hands
 * back the row numbers and prices needed to charge or order a repair. The tariffs and the
 * catalogue are fixed data. addWorks makes the schedules first and then goes through the catalogue
 * article by article, since a price line points at both an article and a schedule. An article that
 * names components, none of which the company knows, is left out of the register and of the
 * result. repairOf reads the same catalogue without the register, and its answer is a key into the
 * records of Works.
 */
import { eve, NO_DATE } from './Calendar.ts';
import type { CompanyCode } from './companies.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';

export interface Price {
  /**
   * Number of the row in QN_PRICE_SCHEDULE_LINES.
   */
  line: number;
  /**
   * For one unit, tax included and not rounded; whoever turns it into an amount has to round it.
   */
  unitPrice: number;
}

export interface Works {
  /** Prices at which tenants' repairs are charged, by article. */
  tenant: Record<string, Price>;
  /** Prices of the contractor who does the landlord's works, by article. */
  contractor: Record<string, Price>;
  /** Prices of the company's own schedule that ran out at the last change, by article. */
  expired: Record<string, Price>;
  /**
   * Row numbers in QN_ARTICLES. The keys here and in the other records are the bare catalogue
   * codes, such as SOL01, even where the CODE column holds E-SOL01.
   */
  articles: Record<string, number>;
}

/** The reference by which the parameters of both companies name their schedule for condition reports. */
export const REPORT_SCHEDULE = 'BPU-EDL';

interface Schedule {
  code: string;
  label: string;
  /** Cost of an hour, in euros before tax. */
  hourly: number;
}

interface Tariff extends Record<'own' | 'former' | 'contractor' | 'painter', Schedule> {
  /** Put before the codes of the articles. */
  prefix: string;
  /** Next year's prices of its own, which are there already. */
  next?: Schedule;
  /** Whose prices a tenant pays. */
  charged: 'own' | 'contractor';
}

/**
 * Both own schedules are stored under REPORT_SCHEDULE as their reference, but only for RH is that
 * also the code. LE has no next, so it gets no schedule for a coming year, and its tenants pay the
 * contractor's prices, at 46.5 an hour instead of 36.
 */
const tariffs: Record<CompanyCode, Tariff> = {
  RH: {
    prefix: '',
    charged: 'own',
    own: { code: REPORT_SCHEDULE, label: 'Bordereau état des lieux', hourly: 38.5 },
    next: { code: 'BPU-SUIVANT', label: 'Bordereau état des lieux de l’an prochain', hourly: 41 },
    former: { code: 'BPU-ANCIEN', label: 'Ancien bordereau état des lieux', hourly: 33 },
    contractor: { code: 'ENTRETIEN', label: 'Marché entretien courant', hourly: 44 },
    painter: { code: 'PEINTURE-SOLS', label: 'Marché peinture et sols', hourly: 41 },
  },
  LE: {
    prefix: 'E-',
    charged: 'contractor',
    own: { code: 'LE-DEMANDES', label: 'Demandes de travaux', hourly: 36 },
    former: { code: 'LE-REGIE', label: 'Ancienne régie', hourly: 31 },
    contractor: { code: 'LE-MULTI', label: 'Sèvre Multiservices', hourly: 46.5 },
    painter: { code: 'LE-PEINTURE', label: 'Peintures Guilbaud et fils', hourly: 39.8 },
  },
};

/**
 * In percent. It serves twice, as the key by which the tax row is looked up and as the factor 1.1
 * on prices, so a new rate must also exist among the references.
 */
const VAT_RATE = 10;

interface Article {
  code: string;
  label: string;
  short: string;
  unit: string;
  /** Hours of work and cost of supplies, for one unit. */
  hours: number;
  /**
   * Before tax, like the hourly cost, because the tax is put on their sum.
   */
  supplies: number;
  /** Codes of the components that it repairs. */
  components: string;
}

/**
 * Without components the article belongs to no fitting in particular, such as the removal of bulky
 * waste, and addWorks adds it whatever components the company has.
 */
function article(
  code: string,
  label: string,
  short: string,
  unit: string,
  hours: number,
  supplies: number,
  components = '',
): Article {
  return { code, label, short, unit, hours, supplies, components };
}

/** By building trade. */
const catalogue: Record<string, Article[]> = {
  SOL: [
    article('SOL01', 'Remplacement de parquet stratifié', 'Parquet stratifié', 'm²', 0.45, 18.5, 'PAR'),
    article('SOL02', 'Remplacement de sol PVC', 'Sol PVC', 'm²', 0.35, 14.2, 'PVC MOQ'),
    article('SOL03', 'Remplacement de carreaux de sol', 'Carrelage', 'm²', 0.9, 26, 'CAR'),
    article('SOL04', 'Remplacement de plinthes', 'Plinthes', 'ml', 0.15, 4.1, 'PLI'),
    article('SOL05', 'Décapage et nettoyage des sols', 'Nettoyage sols', 'm²', 0.06, 0.6, 'PAR CAR PVC BET'),
  ],
  MUR: [
    article('MUR01', 'Peinture murale, deux couches', 'Peinture murs', 'm²', 0.28, 3.4, 'PEM'),
    article('MUR02', 'Remplacement de papier peint', 'Papier peint', 'm²', 0.32, 5.2, 'PAP'),
    article('MUR03', 'Rebouchage de trous et reprise locale', 'Rebouchage', 'U', 0.2, 1.5, 'PEM PAP'),
    article('MUR04', 'Remplacement de carreaux de faïence', 'Faïence', 'm²', 1, 24, 'FAI'),
  ],
  PLF: [article('PLF01', 'Peinture de plafond, deux couches', 'Peinture plafond', 'm²', 0.32, 3.6, 'PEP')],
  MIN: [
    article('MIN01', 'Remplacement de porte intérieure', 'Porte intérieure', 'U', 1.8, 98, 'POI'),
    article('MIN02', 'Remplacement de poignée de porte', 'Poignée', 'U', 0.4, 16.5, 'POI POG'),
    article('MIN03', 'Réglage de porte de placard', 'Placard', 'U', 0.5, 4, 'PLC'),
  ],
  MEX: [
    article('MEX01', 'Remplacement de vitrage', 'Vitrage', 'U', 1.5, 112, 'FEN PTF'),
    article('MEX02', 'Réparation de volet roulant', 'Volet roulant', 'U', 1.2, 38, 'VOL'),
    article('MEX03', 'Réglage et graissage de fenêtre', 'Réglage fenêtre', 'U', 0.4, 2, 'FEN PTF'),
  ],
  ELE: [
    article('ELE01', 'Remplacement de prise de courant', 'Prise', 'U', 0.35, 9.8, 'PRI'),
    article('ELE02', "Remplacement d'interrupteur", 'Interrupteur', 'U', 0.35, 8.9, 'INT'),
    article('ELE03', 'Remplacement de détecteur de fumée', 'Détecteur fumée', 'U', 0.2, 21, 'DAF'),
    article('ELE04', 'Remplacement de point lumineux', 'Point lumineux', 'U', 0.35, 12.4, 'LUM'),
    article('ELE05', "Remplacement de combiné d'interphone", 'Interphone', 'U', 0.6, 54, 'IPH'),
  ],
  PLO: [
    article('PLO01', 'Remplacement de mitigeur', 'Mitigeur', 'U', 0.8, 62, 'MIT'),
    article(
      'PLO02',
      'Détartrage de robinetterie et de sanitaires',
      'Détartrage',
      'U',
      0.5,
      5,
      'MIT CUV LAV BAI DOU',
    ),
    article('PLO03', 'Remplacement de joint silicone', 'Joint silicone', 'ml', 0.2, 2.8, 'BAI DOU EVI LAV'),
    article('PLO04', "Remplacement d'abattant de WC", 'Abattant WC', 'U', 0.25, 24, 'CUV'),
    article('PLO05', 'Remplacement de lavabo', 'Lavabo', 'U', 1.6, 84, 'LAV'),
  ],
  CHA: [
    article('CHA01', 'Remplacement de robinet thermostatique', 'Robinet thermo.', 'U', 0.6, 34, 'RAD'),
    article('CHA02', 'Peinture de radiateur', 'Peinture radiateur', 'U', 0.9, 8, 'RAD SSE'),
  ],
  VEN: [article('VEN01', 'Remplacement de bouche de ventilation', 'Bouche VMC', 'U', 0.3, 18, 'VMC')],
  SER: [
    article('SER01', 'Remplacement de cylindre et de trois clés', 'Cylindre', 'U', 0.5, 46, 'PAL SRR'),
    article('SER02', 'Remplacement de boîte aux lettres', 'Boîte aux lettres', 'U', 0.6, 58, 'BAL'),
    article('SER03', 'Réglage de porte de garage', 'Porte de garage', 'U', 1, 12, 'PDG'),
  ],
  EQU: [
    article('EQU01', 'Remplacement de meuble sous évier', 'Meuble évier', 'U', 1.2, 119, 'MEU'),
    article('EQU02', "Enlèvement d'encombrants", 'Encombrants', 'Fft', 2, 45),
    article('EQU03', 'Nettoyage complet du logement', 'Nettoyage complet', 'Fft', 5, 22),
    article('EQU04', "Nettoyage et dégraissage d'une pièce", 'Nettoyage pièce', 'Fft', 1.5, 8),
  ],
  EXT: [
    article('EXT01', 'Tonte et remise en état de pelouse', 'Pelouse', 'm²', 0.05, 0.4, 'PEL'),
    article('EXT02', 'Réparation de clôture', 'Clôture', 'ml', 0.7, 19, 'CLO'),
  ],
};

/**
 * Trades for which the painter gets price lines too, beside those of the contractor.
 */
const paintingTrades = ['SOL', 'MUR', 'PLF'];

/** The works that can be ordered or charged, and what they cost, now and before the last change of prices. */
export function addWorks({
  register,
  calendar,
  references,
  catalogue: known,
  company,
}: Omit<Office, 'works'>): Works {
  const works: Works = { tenant: {}, contractor: {}, expired: {}, articles: {} };
  // The current own prices start at now. The ones they replace start at before, and so do those of
  // the contractor and the painter, which have no end and run on across the change.
  const [now, before] = [calendar.priceChange(), calendar.priceChange(2)];
  const tariff = tariffs[company.code];

  // The reference falls back to the schedule's own code. Own, next and former pass REPORT_SCHEDULE
  // instead, so up to three schedules share one reference and differ by code, by ACTIVE and by the
  // dates of their lines.
  const schedule = ({ code, label }: Schedule, reference = code, active = 1) =>
    register.add('QN_PRICE_SCHEDULES', {
      ID_SOCIETE: company.id,
      CODE: code,
      LABEL: label,
      ACTIVE: active,
      REFERENCE: reference,
    });
  const own = schedule(tariff.own, REPORT_SCHEDULE);
  const contractor = schedule(tariff.contractor);
  const painter = schedule(tariff.painter);
  const former = schedule(tariff.former, REPORT_SCHEDULE, 0);
  // Keeps the new row's number together with its hourly cost. It is undefined for a company
  // without next year's prices, which the loop tests before it writes such a line.
  const next = tariff.next && { on: schedule(tariff.next, REPORT_SCHEDULE), hourly: tariff.next.hourly };

  // Writes one dated line and returns its number with the price. The article must already be in
  // works.articles, where its number is looked up. Without an end the line stays open under
  // NO_DATE.
  const price = (on: number, item: Article, hourlyCost: number, start: string, end = NO_DATE): Price => {
    const line = register.addReferenced('QN_PRICE_SCHEDULE_LINES', {
      ID_ARTICLE: named(works.articles, item.code),
      ID_PRICE_SCHEDULE: on,
      ID_MEASUREMENT_UNIT: named(references.units, item.unit),
      ID_VAT: named(references.vat, String(VAT_RATE)),
      START_DATE: start,
      END_DATE: end,
      EXECUTION_TIME: item.hours,
      HOURLY_COST: hourlyCost,
      LABOR_PACKAGE_COST: 0,
      SUPPLY_COST: item.supplies,
    });
    // For SOL01 at 38.5 an hour: 0.45 × 38.5 + 18.5 = 35.825, and with the tax 39.4075.
    return { line, unitPrice: (item.hours * hourlyCost + item.supplies) * (1 + VAT_RATE / 100) };
  };

  for (const [trade, articles] of Object.entries(catalogue)) {
    for (const item of articles) {
      // Splitting an empty text still gives one empty code. The filter drops it, so that an
      // article without components has a length of 0 here.
      const wanted = item.components.split(' ').filter(Boolean);
      const repaired = wanted.flatMap((code) => known.components[code] ?? []);
      // One known component is enough: SOL02 stays when the company has either PVC or MOQ. EQU03
      // names none and stays as well.
      if (wanted.length > 0 && repaired.length === 0) continue;
      const id = register.add('QN_ARTICLES', {
        ID_BUILDING_TRADE: named(known.trades, trade).id,
        LABEL: item.label,
        CODE: tariff.prefix + item.code,
        SHORT_LABEL: item.short,
        ID_SOCIETE: company.id,
        ID_MEASUREMENT_UNIT: named(references.units, item.unit),
      });
      // Has to come before the first call of price, which reads the number from here.
      works.articles[item.code] = id;
      for (const component of repaired) {
        register.link('QN_ARTICLE_COMPONENTS', { ID_ARTICLE: id, ID_COMPONENT: component.id });
      }
      price(former, item, tariff.former.hourly, calendar.priceChange(6), eve(before));
      // The own schedule gets two lines for an article: this one, an hour of work costing one euro
      // less, up to eve(now), and the current one from now on. For RH that is 37.5 against 38.5.
      // The periods must not overlap, or a day would have two prices.
      works.expired[item.code] = price(own, item, tariff.own.hourly - 1, before, eve(now));
      if (next) price(next.on, item, next.hourly, calendar.priceChange(-2));
      // Both lines are written whichever is charged; the tariff merely picks the one that the
      // tenant's record refers to.
      const prices = {
        own: price(own, item, tariff.own.hourly, now),
        contractor: price(contractor, item, tariff.contractor.hourly, before),
      };
      // For LE this is the same object that goes into contractor, so both records name one line.
      works.tenant[item.code] = prices[tariff.charged];
      works.contractor[item.code] = prices.contractor;
      if (paintingTrades.includes(trade)) price(painter, item, tariff.painter.hourly, before);
    }
  }
  // The other schedules get no such link and carry the shared reference instead.
  for (const attached of [contractor, painter]) {
    register.link('QN_ESTATE_PRICE_SCHEDULES', { ID_PATRIMOINE: company.id, ID_PRICE_SCHEDULE: attached });
  }
  return works;
}

/** The article that puts a component right, or none when nobody repairs it. */
export function repairOf(component: string): string | undefined {
  const articles = Object.values(catalogue).flat();
  // The first match in the order of the catalogue wins: PAR gives SOL01, not the cleaning in
  // SOL05, and LAV gives PLO02, ahead of PLO05. Moving an article can therefore change the repair
  // chosen. Codes are split before they are compared, so a part of one does not match.
  return articles.find(({ components }) => components.split(' ').includes(component))?.code;
}
