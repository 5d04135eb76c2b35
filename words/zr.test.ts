/*
 * Prints each sample beside its Vietnamese conversion, for reading by eye; the pairs' path is
 * relative to the working directory.
 */
import { readFileSync } from 'node:fs';
import { it } from 'vitest';
import { convertHanNomToVietnamese, readingsOf } from '@/convert/hannom';
it('r', () => {
  const r = readingsOf(JSON.parse(readFileSync('content/cloud/hannom-pairs.json', 'utf8')));
  for (const t of ['𤾓𢆥𥪞𡎝𠊛嗟','𡨸才𡨸命窖羅恄𠑬','𣦰戈沒局𣷭橷','仍調𥉩𧡊麻𤴬疸𢚸','𣈜春昆燕迻梭','韶光𠃩𨔿㐌外𦒹𨒒','𦹵嫩撑盡蹎𡗶','梗梨𤽸點沒𢽼𦬑花','顯考阮公諱文成府君之墓','顯妣陳門黎氏號妙蓮孺人之靈位','釋智光','光中皇帝','前賢開墾後賢開基','碎𱺵生員','敕賜慈曇寺','大雄寶殿','陳公字文德諡忠信','嗣德十年歲次丁巳','皇朝啟定','靈光寺']) console.log(t, convertHanNomToVietnamese(t, r));
});
