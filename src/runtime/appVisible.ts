import { useDocumentVisibility } from '@vueuse/core';
import { computed } from 'vue';

const visibility = useDocumentVisibility();

/** False while the app is in the background. */
export const appVisible = computed(() => visibility.value === 'visible');
