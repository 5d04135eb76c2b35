/*
 * Checks how a project gets its displayed name, that a deleted one cannot come back, and which
 * fields are stored for the recorder.
 */
import { describe, expect, it } from 'vitest';
import { forgetProject, keepProject, keepProjects, knownProjects } from './knownProjects';
import { dialectName, formOf, handedOver, chooseProject } from './project';

describe('a recording project', () => {
  it('is named after its dialect, else after its ethnic group', () => {
    expect(dialectName({ ethnic: '苗族', dialect: '黔东苗语' }, '方言')).toBe('黔东苗语');
    // An empty `ethnic` ends the expression early, so the word for dialect never stands alone.
    expect(dialectName({ ethnic: '苗族', dialect: '' }, '方言')).toBe('苗族方言');
    expect(dialectName({ ethnic: '', dialect: '' }, '方言')).toBe('');
  });

  it('stays deleted when an older answer comes late', () => {
    const projects = ['p1', 'p2'].map((id) => ({ id, ...formOf({}) }));
    keepProjects(projects);
    forgetProject('p1');
    // `forgetProject` has noted p1 as gone, so both the single answer here and the whole list
    // below are filtered by it.
    keepProject(projects[0]!);
    expect(knownProjects.value).toMatchObject([{ id: 'p2' }]);
    keepProjects(projects);
    expect(knownProjects.value).toMatchObject([{ id: 'p2' }]);
  });

  it('is passed to the recorder with only its id and its nine fields', () => {
    const project = { id: 'old', ethnic: '侗族', street: '肇兴镇', isActive: true };
    chooseProject(project, 'p1');
    // `formOf` copies just the form's own fields: `isActive` is dropped, and the missing `city`
    // becomes "".
    expect(Object.keys(handedOver() ?? {})).toHaveLength(10);
    expect(handedOver()).toMatchObject({ id: 'p1', ethnic: '侗族', street: '肇兴镇', city: '' });
  });
});
