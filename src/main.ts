import { createApp } from 'vue';
import App from './App.vue';
import { initLanguage } from './i18n';
import { initCloudInterceptor } from './utils/cloud-config';
import './styles.css';

initCloudInterceptor();
await initLanguage();
createApp(App).mount('#app');
