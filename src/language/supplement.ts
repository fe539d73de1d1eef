import type { Locale } from './locale';

/** Texts that screens and the framework name beside the tables. They are looked up last. */
export const supplement: Record<Locale, Readonly<Record<string, string>>> = {
  en_US: {
    '@zo/alert': 'Alert',
    '@zo/confirm': 'Confirm',
    '@zo/no': 'No',
    '@zo/okay': 'Okay',
    '@zo/yes': 'Yes',
    confirm_insurance_information: 'Please confirm that your insurance information is correct.',
    error_while_trying_to_save_insurance_information:
      'We could not save your insurance information. Please try again.',
    join_later: 'Join Later',
    language_not_saved: 'We could not save your language to your account. This device uses it all the same.',
    menu: 'Menu',
    open_app_settings:
      'To change what this application may use, open its settings on your device, or those of this page in your browser.',
    patient_name_s_visit_is_starting: "{patientName}'s visit is starting",
    remote_console: 'Remote console',
    remote_console_question:
      'Connect this device to the console at {address}? Whoever works there can read and change everything in the application.',
    service_does_not_answer: 'The service does not answer. We keep trying…',
  },
  es_MX: {
    '@zo/alert': 'Aviso',
    '@zo/confirm': 'Confirmar',
    '@zo/no': 'No',
    '@zo/okay': 'Aceptar',
    '@zo/yes': 'Sí',
    confirm_insurance_information: 'Confirme que la información de su seguro sea correcta.',
    error_while_trying_to_save_insurance_information:
      'No pudimos guardar la información de su seguro. Inténtelo de nuevo.',
    join_later: 'Unirse más tarde',
    language_not_saved:
      'No pudimos guardar el idioma en su cuenta. Este dispositivo lo usará de todos modos.',
    menu: 'Menú',
    open_app_settings:
      'Para cambiar lo que esta aplicación puede usar, abra sus ajustes en su dispositivo o los de esta página en su navegador.',
    patient_name_s_visit_is_starting: 'La visita de {patientName} está comenzando',
    remote_console: 'Consola remota',
    remote_console_question:
      '¿Conectar este dispositivo con la consola en {address}? Quien trabaja allí puede leer y cambiar todo en la aplicación.',
    service_does_not_answer: 'El servicio no responde. Seguimos intentándolo…',
  },
};
