import { createApp } from 'vue';
import App from './App.vue';
import { askAhead } from './home/firstCards';
import { initLanguage } from './i18n';
import { studyLanguage } from './languages/current';
import { ENTRY_PAGE } from './pages.config';
import { storage } from './platform/storage';
import { watchKeys } from './runtime/secondTap';
import { findScreen } from './screens';
import { initCloudInterceptor } from './session/cloud-config';
import './styles.css';

initCloudInterceptor();
watchKeys();
// Loads the first screen and its words at once, together with the interface texts.
void findScreen(ENTRY_PAGE).catch(() => undefined);
const isAtHome = ['', '/', `/${ENTRY_PAGE}`].includes(location.hash.slice(1));
if (isAtHome && storage.get('privacyAgreed')) askAhead(studyLanguage.value);
await initLanguage();
createApp(App).mount('#app');
