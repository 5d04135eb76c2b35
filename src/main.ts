import { createApp } from 'vue';
import App from './App.vue';
import { initLanguage } from './i18n';
import { ENTRY_PAGE } from './pages.config';
import { findScreen } from './screens';
import { initCloudInterceptor } from './utils/cloud-config';
import './styles.css';

initCloudInterceptor();
// The first screen's code travels together with its texts.
void findScreen(ENTRY_PAGE).catch(() => undefined);
await initLanguage();
createApp(App).mount('#app');
