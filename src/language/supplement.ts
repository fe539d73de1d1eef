import type { Locale } from './locale';

/** Texts that screens and the framework name beside the tables. They are looked up last. */
export const supplement = {
  en_US: {
    '@zo/alert': 'Alert',
    '@zo/confirm': 'Confirm',
    '@zo/no': 'No',
    '@zo/okay': 'Okay',
    '@zo/yes': 'Yes',
    are_you_currently_in_the_state_you_gave: 'Are you currently in the state that you gave for this visit?',
    as_soon_as_possible: 'As soon as possible',
    cancel_reason_not_saved: 'We could not save the reason for canceling this visit.',
    confirm_insurance_information: 'Please confirm that your insurance information is correct.',
    error: 'Error',
    error_while_trying_to_save_insurance_information:
      'We could not save your insurance information. Please try again.',
    join_later: 'Join Later',
    language_not_saved: 'We could not save your language to your account. This device uses it all the same.',
    last_changes_not_saved:
      'We could not save what you changed last. Please sign in again and check that nothing is missing.',
    menu: 'Menu',
    no_insurance_on_file: 'No insurance',
    open_app_settings:
      'To change what this application may use, open its settings on your device, or those of this page in your browser.',
    page_not_opened: 'We could not open this page. Please try again.',
    patient_name_s_visit_is_starting: "{patientName}'s visit is starting",
    patient_not_changed: 'We could not change the patient. Please try again.',
    phone_number_incomplete: 'Please enter all ten digits of the phone number, area code first.',
    reason_for_visit: 'Reason for visit',
    remote_console: 'Remote console',
    remote_console_question:
      'Connect this device to the console at {address}? Whoever works there can read and change everything in the application.',
    request_is_closed: 'This request can no longer be changed.',
    service_does_not_answer: 'The service does not answer. We keep trying…',
    service_not_reached: "We can't reach the service. Please check your connection and try again.",
    session_has_ended: 'Your session has ended. Please sign in again.',
    unlock_account: 'Unlock Account',
    unlock_code: 'Enter Code',
    unlock_code_description: 'Please enter the authentication code.',
    unlock_code_required: 'Security code cannot be empty',
    unlock_question:
      'For your protection, your account has been locked for 15 minutes. Would you like to attempt to unlock it?',
    unlock_question_title: 'Sorry!',
    unlock_success: 'Your account is now unlocked!',
    unlock_success_title: 'Account Unlocked',
    unlock_your_account: 'Unlock Your Account',
    visit_confirmation_terms:
      'By submitting, I confirm that these details are correct and agree to be seen by video.',
    who_is_this_visit_for: 'Who is this visit for?',
  },
  es_MX: {
    '@zo/alert': 'Aviso',
    '@zo/confirm': 'Confirmar',
    '@zo/no': 'No',
    '@zo/okay': 'Aceptar',
    '@zo/yes': 'Sí',
    are_you_currently_in_the_state_you_gave:
      '¿Se encuentra actualmente en el estado que indicó para esta visita?',
    as_soon_as_possible: 'Lo antes posible',
    cancel_reason_not_saved: 'No pudimos guardar el motivo de la cancelación de esta visita.',
    confirm_insurance_information: 'Confirme que la información de su seguro sea correcta.',
    error: 'Error',
    error_while_trying_to_save_insurance_information:
      'No pudimos guardar la información de su seguro. Inténtelo de nuevo.',
    join_later: 'Unirse más tarde',
    language_not_saved:
      'No pudimos guardar el idioma en su cuenta. Este dispositivo lo usará de todos modos.',
    last_changes_not_saved:
      'No pudimos guardar sus últimos cambios. Inicie sesión de nuevo y revise que no falte nada.',
    menu: 'Menú',
    no_insurance_on_file: 'Sin seguro',
    open_app_settings:
      'Para cambiar lo que esta aplicación puede usar, abra sus ajustes en su dispositivo o los de esta página en su navegador.',
    page_not_opened: 'No pudimos abrir esta página. Inténtelo de nuevo.',
    patient_name_s_visit_is_starting: 'La visita de {patientName} está comenzando',
    patient_not_changed: 'No pudimos cambiar al paciente. Inténtelo de nuevo.',
    phone_number_incomplete: 'Ingrese los diez dígitos del teléfono, comenzando por la lada.',
    reason_for_visit: 'Motivo de la visita',
    remote_console: 'Consola remota',
    remote_console_question:
      '¿Conectar este dispositivo con la consola en {address}? Quien trabaja allí puede leer y cambiar todo en la aplicación.',
    request_is_closed: 'Esta solicitud ya no se puede cambiar.',
    service_does_not_answer: 'El servicio no responde. Seguimos intentándolo…',
    service_not_reached: 'No podemos comunicarnos con el servicio. Revise su conexión e inténtelo de nuevo.',
    session_has_ended: 'Su sesión terminó. Inicie sesión de nuevo.',
    unlock_account: 'Desbloquear cuenta',
    unlock_code: 'Ingrese el código',
    unlock_code_description: 'Ingrese el código de autenticación.',
    unlock_code_required: 'El código de seguridad no puede estar en blanco',
    unlock_question:
      'Para su protección, su cuenta se bloqueó durante 15 minutos. ¿Desea intentar desbloquearla?',
    unlock_question_title: '¡Lo sentimos!',
    unlock_success: '¡Su cuenta ya está desbloqueada!',
    unlock_success_title: 'Cuenta desbloqueada',
    unlock_your_account: 'Desbloquee su cuenta',
    visit_confirmation_terms:
      'Al enviar, confirmo que estos datos son correctos y acepto que me atiendan por video.',
    who_is_this_visit_for: '¿Para quién es esta visita?',
  },
} satisfies Record<Locale, Readonly<Record<string, string>>>;
