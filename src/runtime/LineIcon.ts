import { h, type FunctionalComponent } from 'vue';

/**
 * Icons drawn in lines, most of them by Lucide (`public/static/icons/LICENSE.txt`). `solid`, `tinted`
 * and `inner` parts look different in the tab that is open.
 */
const DRAWINGS = {
  back: '<path d="M15 5l-7 7 7 7"/>',
  book: '<path d="M12 5v16"/><path d="M16 13h2"/><path d="M16 9h2"/><path d="M20.001 19A2 2 0 0 0 22 17V5a2 2 0 0 0-1.999-2L16 3.002A5 5 0 0 0 12 5a5 5 0 0 0-4-2H4a2 2 0 0 0-2 2v12a2 2 0 0 0 1.999 2H8a5 5 0 0 1 4 2 5 5 0 0 1 4-2z"/><path d="M6 13h2"/><path d="M6 9h2"/>',
  create:
    '<path d="M12 3H5a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h14a2 2 0 0 0 2-2v-7"/><path d="M18.375 2.625a1 1 0 0 1 3 3l-9.013 9.014a2 2 0 0 1-.853.505l-2.873.84a.5.5 0 0 1-.62-.62l.84-2.873a2 2 0 0 1 .506-.852z"/>',
  'customer-service':
    '<path d="M3 11h3a2 2 0 0 1 2 2v3a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2zm0 0a9 9 0 1 1 18 0m0 0v5a2 2 0 0 1-2 2h-1a2 2 0 0 1-2-2v-3a2 2 0 0 1 2-2z"/><path d="M21 16v2a4 4 0 0 1-4 4h-5"/>',
  dictionary:
    '<path d="M4 19.5v-15A2.5 2.5 0 0 1 6.5 2H19a1 1 0 0 1 1 1v18a1 1 0 0 1-1 1H6.5a1 1 0 0 1 0-5H20"/><path d="m8 13 4-7 4 7"/><path d="M9.1 11h5.7"/>',
  'edit-profile':
    '<path d="M11.5 15H7a4 4 0 0 0-4 4v2"/><path d="M21.378 16.626a1 1 0 0 0-3.004-3.004l-4.01 4.012a2 2 0 0 0-.506.854l-.837 2.87a.5.5 0 0 0 .62.62l2.87-.837a2 2 0 0 0 .854-.506z"/><circle cx="10" cy="7" r="4"/>',
  forward: '<path d="M9 5l7 7-7 7"/>',
  han: '<path fill="currentColor" stroke-width=".4" d="M3.3 3.6C4.7 4.3 6.4 5.3 7.2 6L8.1 4.8C7.2 4.1 5.5 3.1 4.1 2.5ZM2.3 9.3C3.6 10 5.3 11 6.2 11.7L7 10.4C6.1 9.7 4.3 8.8 3 8.2ZM2.9 20.2 4.1 21.2C5.3 19.3 6.8 16.6 7.9 14.4L6.8 13.4C5.6 15.8 4 18.5 2.9 20.2ZM8.9 3.8V5.3H9.9L9.8 5.3C10.7 9.3 12.1 12.9 14 15.7C12.1 17.8 9.8 19.3 7.3 20.2C7.6 20.5 8 21.1 8.2 21.5C10.7 20.5 13 19 14.9 16.9C16.5 18.9 18.4 20.4 20.7 21.4C20.9 21 21.4 20.4 21.8 20.2C19.4 19.2 17.5 17.7 15.9 15.7C18.1 12.9 19.7 9.1 20.4 4.1L19.4 3.7L19.2 3.8ZM11.3 5.3H18.7C18 9 16.7 12.1 15 14.4C13.3 11.9 12.1 8.7 11.3 5.3Z"/>',
  home: '<path class="solid" d="M3.85 8.62a4 4 0 0 1 4.78-4.77 4 4 0 0 1 6.74 0 4 4 0 0 1 4.78 4.78 4 4 0 0 1 0 6.74 4 4 0 0 1-4.77 4.78 4 4 0 0 1-6.75 0 4 4 0 0 1-4.78-4.77 4 4 0 0 1 0-6.76"/><path class="inner" d="m16 9-5.5 5.5L8 12"/>',
  keyboard:
    '<path d="M10 8h.01"/><path d="M12 12h.01"/><path d="M14 8h.01"/><path d="M16 12h.01"/><path d="M18 8h.01"/><path d="M6 8h.01"/><path d="M7 16h10"/><path d="M8 12h.01"/><rect width="20" height="16" x="2" y="4" rx="2"/>',
  language:
    '<circle cx="12" cy="12" r="10"/><path d="M12 2a14.5 14.5 0 0 0 0 20 14.5 14.5 0 0 0 0-20"/><path d="M2 12h20"/>',
  level:
    '<circle class="tinted" cx="12" cy="12" r="10"/><path d="m14.31 8 5.74 9.94M9.69 8h11.48M7.38 12l5.74-9.94M9.69 16 3.95 6.06M14.31 16H2.83M16.62 12l-5.74 9.94"/>',
  mine: '<path class="solid" d="M16 21v-2a4 4 0 0 0-4-4H6a4 4 0 0 0-4 4v2"/><path d="M16 3.128a4 4 0 0 1 0 7.744M22 21v-2a4 4 0 0 0-3-3.87"/><circle class="solid" cx="9" cy="7" r="4"/>',
  plus: '<path d="M12 5v14M5 12h14"/>',
  record:
    '<path d="M12 19v3"/><path d="M19 10v2a7 7 0 0 1-14 0v-2"/><rect x="9" y="2" width="6" height="13" rx="3"/>',
  settings:
    '<path d="M9.671 4.136a2.34 2.34 0 0 1 4.659 0 2.34 2.34 0 0 0 3.319 1.915 2.34 2.34 0 0 1 2.33 4.033 2.34 2.34 0 0 0 0 3.831 2.34 2.34 0 0 1-2.33 4.033 2.34 2.34 0 0 0-3.319 1.915 2.34 2.34 0 0 1-4.659 0 2.34 2.34 0 0 0-3.32-1.915 2.34 2.34 0 0 1-2.33-4.033 2.34 2.34 0 0 0 0-3.831A2.34 2.34 0 0 1 6.35 6.051a2.34 2.34 0 0 0 3.319-1.915"/><circle cx="12" cy="12" r="3"/>',
  tick: '<path d="m5 12.5 4.5 4.5L19 7.5"/>',
  translate:
    '<path d="m5 8 6 6"/><path d="m4 14 6-6 2-3"/><path d="M2 5h12"/><path d="M7 2h1"/><path d="m22 22-5-10-5 10"/><path d="M14 18h6"/>',
};

export type IconName = keyof typeof DRAWINGS;

/** An icon in the colour of the text around it. */
export const LineIcon: FunctionalComponent<{ name: IconName }> = ({ name }) =>
  h('svg', { viewBox: '0 0 24 24', 'aria-hidden': 'true', innerHTML: DRAWINGS[name] });
LineIcon.props = ['name'];
