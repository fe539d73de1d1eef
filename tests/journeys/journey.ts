// What every journey stands on: a practice of its own, people whose screens are watched, and the service's records.
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Visit } from '../../service/records';
import type { World } from '../../service/world';
import { findChromium } from '../../tools/chromium.mjs';
import { TestApplication } from '../application';
import { watchMedia } from '../call-media';
import { Person, type PersonOptions } from '../person';
import { checkAccessibility } from './accessibility';

/** Few frames show that a picture moves, and leave the processor to the screens. */
const SLOW_CAMERA = '--use-fake-device-for-media-stream=fps=4';

interface Journey {
  world: World;
  /** Opens the application for a person. Every screen that they see has to be accessible. */
  arrive(name: string, options?: PersonOptions): Promise<Person>;
  /** The one visit that was made since the journey began; fails when there are more. */
  theNewVisit(): Visit;
  /** How often the service was sent a request whose path ends so. */
  countRequests(ending: string): Promise<number>;
}

/** A test that also fails on any fault that anybody's application met. */
export function journey(title: string, walk: (journey: Journey) => Promise<void>): void {
  let application: TestApplication;
  beforeAll(async () => {
    // In the browser that people have, which shows a PDF as well.
    application = await TestApplication.start([SLOW_CAMERA], findChromium());
  });
  afterAll(() => application?.stop());

  test(title, async () => {
    const { world } = application;
    const known = new Set(world.visits.all());
    const people: Person[] = [];
    try {
      await walk({
        world,
        async arrive(name, options) {
          const watched = { prepare: watchMedia, onLook: checkAccessibility, ...options };
          const person = await Person.open(application, name, watched);
          people.push(person);
          return person;
        },
        theNewVisit() {
          const visits = world.visits.where((visit) => !known.has(visit));
          expect(visits).toHaveLength(1);
          return visits[0]!;
        },
        countRequests: (ending) => application.countRequests(ending),
      });
    } finally {
      // Also after a step that failed: a fault is its likeliest cause.
      for (const { name, faults, reports } of people) expect.soft([...faults, ...reports], name).toEqual([]);
    }
  });
}
