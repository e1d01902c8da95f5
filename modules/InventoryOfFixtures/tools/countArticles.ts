import type VisitWork from 'visit/work/entity/VisitWork';

/** The number on a works button: a repair and an order of one article count once, a work without a price line not at all. */
export default function countArticles(works: Iterable<VisitWork> | null): number {
  const lines = [...(works ?? [])].flatMap((work) => work.get('priceScheduleLine') ?? []);
  return new Set(lines.map((line) => line.get('idArticle'))).size;
}
