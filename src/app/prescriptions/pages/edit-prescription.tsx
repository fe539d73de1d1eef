import { pageInProgress } from '@/app/chrome';

const route = { pageType: 'prescribe', area: 'visitHistory', firstInFlow: true };

pageInProgress('EditPrescriptionPage', {
  addMedication: { ...route, title: { term: 'add_medication' }, icon: 'fal-fa-pills' },
  editMedication: { ...route, title: { term: 'edit_medication' }, icon: 'fal-fa-pills' },
  addSupply: { ...route, title: { term: 'add_supply' }, icon: 'fal-fa-wheelchair' },
  editSupply: { ...route, title: { term: 'edit_supply' }, icon: 'fal-fa-wheelchair' },
});
