/*
 * Checks the region lookups and choices against the real table, which is read by a relative path,
 * so the tests must run from the project root.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import { choosePlace, regionOptions, type RegionTable } from './regions';

const regions: RegionTable = JSON.parse(readFileSync('public/static/regions.json', 'utf8'));
const place = { province: '北京市', city: '市辖区', district: '东城区', street: '景山街道' };

describe('the regions of China', () => {
  it('are offered level by level, in their official order', () => {
    expect(regionOptions(regions, place, 'province')).toHaveLength(34);
    expect(regionOptions(regions, place, 'city')).toEqual(['市辖区']);
    expect(regionOptions(regions, place, 'district').slice(0, 2)).toEqual(['东城区', '西城区']);
    expect(regionOptions(regions, place, 'street')[0]).toBe('东华门街道');
  });

  it('offer nothing below a region that is missing, unknown or in another province', () => {
    expect(regionOptions(regions, { ...place, province: '' }, 'city')).toEqual([]);
    // The lookup walks down from 北京市, which has no such city, so it stops there with an empty
    // list.
    expect(regionOptions(regions, { ...place, city: '石家庄市' }, 'street')).toEqual([]);
    // Every plain object inherits `constructor`; only the own-key check keeps it from passing as a
    // province.
    expect(regionOptions(regions, { ...place, province: 'constructor' }, 'city')).toEqual([]);
    expect(regionOptions({}, place, 'province')).toEqual([]);
  });

  it('lose the smaller ones when a larger one changes', () => {
    expect(choosePlace(place, 'city', '县')).toEqual({ city: '县', district: '', street: '' });
    // Choosing the same name again changes nothing, so the smaller regions already chosen stay.
    expect(choosePlace(place, 'province', '北京市')).toEqual({});
  });
});
