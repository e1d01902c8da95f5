import type Calendar from './Calendar.ts';
import type { Home } from './estate.ts';
import type { Plot } from './showcase.ts';

type Status = 'E' | 'V' | 'A' | 'C';

/** What stands in a visit: only what the office prepared, half of the inspection, or all of it. */
export type Progress = 'prepared' | 'half' | 'done';

export interface Appointment {
  home: Home;
  inspector: number;
  /** Kind of condition report. */
  type: string;
  date: string;
  time: string;
  status: Status;
  progress: Progress;
  /** Without one, chance decides what the visit holds. */
  plot?: Plot;
}

interface Step {
  type: string;
  /** Last week, this one or the next. */
  week: -1 | 0 | 1;
  fate?: 'A' | 'C';
}

/** How a home passes through three weeks; each home follows one of these stories. */
const stories: Step[][] = [
  [
    { type: 'PO', week: -1 },
    { type: 'O', week: 0 },
    { type: 'I', week: 1 },
  ],
  [
    { type: 'O', week: -1 },
    { type: 'PI', week: 0 },
    { type: 'I', week: 1 },
  ],
  [
    { type: 'PO', week: -1 },
    { type: 'O', week: 0 },
    { type: 'I', week: 1 },
  ],
  [
    { type: 'MI', week: -1 },
    { type: 'SI', week: 0, fate: 'C' },
  ],
  [
    { type: 'O', week: -1 },
    { type: 'I', week: 0 },
    { type: 'V', week: 1 },
  ],
  [
    { type: 'PO', week: 0 },
    { type: 'O', week: 1 },
  ],
  [
    { type: 'V', week: -1, fate: 'A' },
    { type: 'V', week: 0 },
  ],
  [
    { type: 'B', week: -1 },
    { type: 'HR', week: 0 },
    { type: 'PI', week: 1 },
  ],
];

const times = ['08:30', '10:30', '14:00', '16:00', '17:30'];

/**
 * Today shows the most: a departure under way, an arrival and a departure that take over what an earlier visit
 * found, and a first visit.
 */
const todaysTypes = ['O', 'I', 'O', 'PO'];

/** Shares the homes' visits out over the working days of three weeks, in order of time. */
export function planAppointments(calendar: Calendar, inspector: number, homes: Home[]): Appointment[] {
  const appointments = ([-1, 0, 1] as const).flatMap((week) => {
    const steps = homes.flatMap((home, rank) => {
      const story = stories[rank % stories.length] ?? [];
      return story.filter((step) => step.week === week).map((step) => ({ home, ...step }));
    });
    return [...shareOut(steps, calendar.workingDays(week), calendar.today)].flatMap(([date, ofDay]) =>
      ofDay.map(({ home, type, fate }, rank): Appointment => {
        const time = times[rank] ?? '18:00';
        return { home, inspector, type, date, time, ...progressOn(calendar, date, rank, fate) };
      }),
    );
  });
  // One finished departure only waits for its final statement and its validation.
  const open = appointments.findLast(({ type, date }) => type === 'O' && date < calendar.today);
  if (open) open.status = 'E';
  return appointments;
}

function shareOut<T extends Step>(steps: T[], days: string[], today: string): Map<string, T[]> {
  const shares = new Map(days.map((day) => [day, [] as T[]]));
  const left = [...steps];
  const todays = shares.get(today);
  for (const type of todays ? todaysTypes : []) {
    const found = left.findIndex((step) => step.type === type);
    if (found >= 0) todays?.push(...left.splice(found, 1));
  }
  const others = days.filter((day) => day !== today);
  left.forEach((step, rank) => shares.get(others[rank % others.length] ?? today)?.push(step));
  return shares;
}

/** The inspector is in the middle of today's first visit. */
function progressOn(
  calendar: Calendar,
  date: string,
  rank: number,
  fate?: 'A' | 'C',
): { status: Status; progress: Progress } {
  if (fate) return { status: fate, progress: 'prepared' };
  if (date < calendar.today) return { status: 'V', progress: 'done' };
  return { status: 'E', progress: date === calendar.today && rank === 0 ? 'half' : 'prepared' };
}
