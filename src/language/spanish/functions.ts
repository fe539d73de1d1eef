/*
 * Supplies the Spanish wording of the terms that depend on parameters, under the same keys as the
 * English ones. Simple templates go through `sentences`, which turns each into a function; the
 * rest choose a template by device or by the parameters at hand, or build HTML. `computedTerm`
 * calls such a function with a context whose `format` fills the placeholders from the caller's
 * parameters. The English table is imported as a type, so it serves the compile-time key check and
 * isn't loaded from here.
 */
import type { functions as english } from '../english/functions';
import { byDevice, firstComplete, practiceTerms, sentences } from '../sentences';
import type { TermFunction } from '../types';

/**
 * One function serves two alerts below, which is possible because it keeps no state and reads
 * everything from the context of the call. A truthy `mobile` selects the short text and anything
 * else, a missing flag included, the one that goes on with a question after a line break. With
 * `mobile: true`, `first_name: 'Ana'` and `last_name: 'Paz'` it reads 'Paciente agregado
 * exitosamente Ana Paz!'.
 */
const patientAdded = byDevice(
  'Paciente agregado exitosamente {first_name} {last_name}!',
  'Paciente agregado exitosamente {first_name} {last_name}!\n¿Desea continuar completando la inscripción para este paciente o agregar otro paciente?',
);

/**
 * A key that English has and this table lacks is a type error. Placeholder names aren't checked:
 * they must match the callers' parameters, since an unknown one is filled with nothing. In
 * `firstComplete` lists the order decides, so fuller choices stand first; with `uploadedAt` alone
 * on top, the file and the name would never appear. For `fullName: 'ana paz'` without a time, the
 * fourth choice gives 'Subido por', a line break and 'Ana Paz'. An empty parameter list matches
 * whatever is passed, so `invalid_date` needs it last; `attachment_uploaded_info` has none and can
 * end up empty.
 */
export const functions: Record<keyof typeof english, TermFunction> = {
  ...sentences({
    add_another_section: 'Agregar otra sección: {section}',
    age_must_be_max_age_or_below: 'La edad debe ser de {maxAge} años o menos',
    age_must_be_min_age_or_above: 'La edad debe ser de {minAge} años o más',
    an_invitation_has_been_sent_to: 'Se envió una invitación a {patientName}',
    are_you_currently_in_the_state: '¿Se encuentra actualmente en el estado de {state} ?',
    at_date: 'el {date}',
    attachment_limit_can_not_exceed: 'No puede superar {limit} MB por archivo adjunto.',
    attendee_connected: 'El asistente {userName} se conectó',
    attendee_disconnected: 'El asistente {userName} se desconectó',
    attendee_want_access_visit: '{attendeeName} desea acceder a la visita.',
    by_email_to_email: 'por correo electrónico a {email}',
    by_phone_number_phone_number: 'al número de teléfono {phoneNumber}',
    call_me_voice_number: 'Llámeme al {voiceNumber}',
    confirm_fullnames_insurance_information: 'Confirmar la información del seguro de {fullName}',
    confirm_iam_in_us_state:
      'Confirmo que actualmente me encuentro en el estado de {stateCode}, EE. UU., y deseo continuar.',
    confirm_user_information: 'Confirmar la información de {fullName}',
    consent_to_practice_name_accessing_your_health_data:
      'Debe permitir que {practiceName} acceda a su historial de salud antes de continuar',
    create_an_account_with_practicename: 'Cree una cuenta con {practiceName}',
    createdusers_user_created: '{createdUsers} usuario creado',
    createdusers_users_created: '{createdUsers} usuarios creados',
    // A date pattern: the brackets keep the words from being read as one.
    date_at_time: '{date} [a las] {time}',
    date_at_time_no_brackets: '{date} a las {time}',
    date_at_time_period_no_brackets: '{date}, a las {time}.',
    degraded_video_quality_warning:
      '{name} tiene problemas de red que afectan la calidad del video. ¡Es posible que pronto solo haya audio!',
    delete_list_item: 'Eliminar {itemName}',
    did_you_mean: '¿Quisiste decir {domain} ?',
    dob_must_be_after: 'La fecha de nacimiento debe ser posterior al {givenDate}',
    dont_have_insurance: 'No tengo o no deseo usar un seguro para {fullName}',
    duration_min: '{minutes} min.',
    duration_minutes: '{minutes} minutos',
    ending_in_last4: 'Termina en {last4}',
    enter_insurance_information: 'Ingrese la información del seguro de {fullName}',
    enter_valid_answer: 'Responda: {question}',
    enter_valid_answer_option: 'Seleccione una opción para {question}',
    environment_changed_to_env: 'El entorno cambió a " {env} "',
    error_attempting_set_practice_to: 'Error al intentar establecer la práctica en: {practiceHandle}',
    error_scheduling_block_spanning_multiple_days:
      'Los bloques de programación no pueden abarcar días. El día de {+fullName} comienza a las {dayStart} en {timezone}.',
    errors_count_error_see_preview_error_report:
      '{errorsCount} error: consulte el reporte de errores de la vista previa para saber cómo corregirlo',
    errors_count_errors_see_preview_error_report:
      '{errorsCount} errores: consulte el reporte de errores de la vista previa para saber cómo corregirlos',
    estimated_duration_minutes: 'Duración estimada: {estimatedMinutes} minutos',
    estimated_wait: '{estimatedTimeFormated} de espera estimada',
    field_caption_required: 'Se requiere {fieldCaption}',
    field_required: 'Se requiere {fieldName}',
    fullname_has_been_recognized_for_awards: '{fullName} ha recibido reconocimientos por {awards}.',
    fullnames_account: 'Cuenta de {fullName}',
    gre_confirm_i_am_in: 'Confirmo que me encontraré en {stateCode} a la hora de mi visita.',
    health_record_confirmed_at: 'Registro de salud confirmado: {value}',
    health_record_list_of_items: 'Lista de {itemNamePlural}',
    height_converted_in: 'Total en pulgadas: {value}',
    heshe_enjoys_hobbies: '{^heShe} disfruta de {hobbies}',
    hi_first_name: 'Hola, {first_name}:',
    i_agree_and_authorize_practice_name_to_utilize:
      'Acepto y autorizo que {practiceName} use la información de mi seguro para fines de facturación',
    i_agree_to_grant_practice_name_access_to_my_health_history:
      'Acepto dar a {practiceName} acceso a mi historial de salud.',
    i_fullname_as_guarantor_agree_to_acept:
      'Yo, {fullName}, como garante, acepto la responsabilidad administrativa y económica de este paciente, y cuento con autorización legal para dar consentimiento a su tratamiento.',
    in_order_to_verify_fullnames_insurance:
      'Para verificar el seguro de {fullName}, confirme que la siguiente información sea correcta',
    in_requesting_a_visit_with:
      'Al solicitar una visita con {providerName}, acepto dar a {providerName} y a sus colegas acceso a mi información personal, mi historial de salud y mi historial de visitas.',
    insurance_changes_made_to_personal_information:
      'Se hicieron cambios en la información personal de {name}.',
    insurance_please_reverify_most_recent_changes:
      'Vuelva a verificar su seguro con los cambios más recientes en la información personal de {name}.',
    insurance_validation_communication_error:
      'No podemos comunicarnos con su compañía de seguros en este momento. Inténtelo de nuevo más tarde o llame al {supportPhone} para obtener ayuda.',
    insurance_validation_remaining_attempts: '(Quedan {remainingAttempts} intentos)',
    insurance_verified_success: '¡Listo! El seguro de {fullName} está verificado',
    invalid_value_for_field_caption: 'Valor no válido para {fieldCaption}',
    is_a_specialties_specialist_who: 'es especialista en {specialties} y',
    joined_at: '(Se unió a las {joinTime} )',
    last_updated: 'Última actualización: {date} a las {time}',
    location_autodetected_to_state: 'Ubicación detectada automáticamente: {currentState}, EE. UU.',
    looks_like_there_are_errors_count_errors_in_your_file:
      'Parece que hay {errorsCount} errores en su archivo.',
    looks_like_there_is_errors_count_error_in_your_file: 'Parece que hay {errorsCount} error en su archivo.',
    min_field_value: '{field} debe ser {value} o más',
    more_items: '{count} más',
    need_help_phone_number: '¿Necesita ayuda? {phoneNumber}',
    new_term: 'Notamos que ingresaste {domain} . Edita el correo electrónico si no fue intencional.',
    not_available_until: 'No disponible hasta {scheduledDateTime}',
    notify_me_at_by: 'Notificarme al {phoneNumber} por',
    or_call_the_patient_via_telephone_at: 'o llame al paciente por teléfono al: {phoneNumber}',
    other_conditions_question_description:
      '¿Le han diagnosticado a {fullName} algún padecimiento médico que debamos conocer (por ejemplo, diabetes, artritis, etc.)?',
    other_family_history_question_description:
      '¿Alguien en la familia de {fullNamePossesive} tiene algún padecimiento médico que debamos conocer?',
    other_general_allergies_question_description: '¿{fullName} tiene alguna alergia conocida?',
    other_medication_allergies_question_description: '¿{fullName} tiene alguna alergia a medicamentos?',
    other_medications_question_description: '¿{fullName} toma algún medicamento?',
    other_procedures_question_description: '¿{fullName} ha tenido algún procedimiento médico recientemente?',
    other_would_you_like_to_add_insurance: '¿Le gustaría agregar un seguro para {fullName}?',
    patient_connected: 'El paciente {userName} se conectó',
    patient_disconnected: 'El paciente {userName} se desconectó',
    patient_has_a_visit_on: '{patientName} tiene una visita el',
    patient_has_a_visit_with_provider:
      '{patientName} tiene una visita el {time} con {providerName}.\nPara ver a su proveedor a esa hora, debe confirmar esta visita.\n{practiceName}',
    patient_has_canceled_visit: 'Su paciente, {full_name}, canceló su visita.',
    patient_location_state: 'Ubicación del paciente: {state}',
    patient_name_visit_is_starting: '{patientName} visita de {patientName} está comenzando',
    patient_not_here: '{name} no está aquí',
    please_check_in_now:
      'Regístrese ahora y confirme los detalles de su cita. Puede unirse a la visita hasta {bufferWindow} minutos antes para activar la cámara y el micrófono.',
    please_contact_practice_name_with_external_link:
      'Comuníquese con {practiceName} al {practicePhoneLink} o visite {externalUrlLink} para agendar una cita.',
    please_contact_practice_name_without_external_link:
      'Comuníquese con {practiceName} al {practicePhoneLink} para agendar una cita.',
    please_list_any_known_x: 'Anote todo lo que sepa sobre: {_itemName}',
    poor_network_connection_we_turned_off:
      'Mala conexión de red. Apagamos el video de {userName} para mejorar la calidad del audio.',
    practice_signing_tos:
      'Al iniciar sesión en {practiceName}, acepto dar a {practiceName}, a sus proveedores de atención médica y a su personal acceso a mi información personal, mi historial de salud y mi historial de visitas.',
    practicename_current: '{practiceName} (actual)',
    prescription_created_success: '¡Se creó exitosamente: {item}!',
    prescription_deleted_error: 'No se puede eliminar: {item}',
    prescription_deleted_success: '¡Se eliminó exitosamente: {item}!',
    prescription_save_error: '¡No se puede guardar: {item}!',
    prescription_saved_success: '¡Se guardó exitosamente: {item}!',
    provider_connected: 'El proveedor {userName} se conectó',
    provider_disconnected: 'El proveedor {userName} se desconectó',
    provider_is_ready_waiting_you_join: '¡{^^full_name} está listo y esperando que te unas!',
    questions_page_header_description:
      'Muchos proveedores y grupos de empleadores usan {practiceName} con sus pacientes. Seleccione "Agregar proveedor o grupo" para vincular su cuenta.',
    received_his_her_undergraduate_degree_from:
      'obtuvo {hisHer} título universitario de {undergraduateDegree} en {undergraduateAlmaMater}. Después de {undergraduateAlmaMater}, {heShe} completó {hisHer} formación médica en {medSchool} en {medSchoolGradYear}.',
    save_list_item: 'Guardar {itemName}',
    save_up_to_favorites: 'Guarde hasta {value} favoritos.',
    saved_item_title: 'Guardado: {itemName}',
    saved_items_will_be_submitted: 'Lo que guarde en {_itemName} se podrá enviar durante la visita.',
    scheduled_for: 'Agendada para {scheduledDateTime}',
    send_authentication_code_sms:
      'Para restablecer su contraseña, necesitamos enviarle un código de autenticación. Recibirá el código por SMS en el número de teléfono que termina en {smsLastFour}.',
    send_me_a_email_email: 'Envíeme un correo electrónico a {email}',
    send_me_a_text_sms_number: 'Envíame un texto al {smsNumber}',
    show_me_android_step_1: 'Toque el símbolo {icon} en la barra de direcciones. Después toque Permisos.',
    show_me_ios_step_1:
      'Toque el símbolo {icon} en la barra de direcciones (puede estar en la parte superior o inferior de la pantalla). Después toque Configuración del sitio web.',
    signature_must_match_current_users_name: 'La firma debe coincidir exactamente con su nombre: "{name}"',
    skipped_users_count_duplicated_user: 'Omitidos: {usersCount} usuario duplicado',
    skipped_users_count_duplicated_users: 'Omitidos: {usersCount} usuarios duplicados',
    sorry_provider_not_available_select_different_provider:
      'Lo sentimos, parece que {name} ya no está disponible. Seleccione otro proveedor para una visita ahora, o agende una cita.',
    submitted_on: '- Enviado el {date} -',
    success_users_count_user_created: 'Éxito: {usersCount} usuario creado',
    success_users_count_users_created: 'Éxito: {usersCount} usuarios creados',
    successfully_set_practice_to: 'La práctica se estableció exitosamente en: {practiceHandle}',
    system_error:
      'Ocurrió un error del sistema. Inténtelo de nuevo. Si el problema continúa, comuníquese con soporte técnico al {phone}.',
    the_following_link_could_not_be_copied_to_the_clipboard:
      'El siguiente enlace no se pudo copiar al portapapeles: {link} . Por favor, cópielo manualmente o vuelva a intentarlo más tarde.',
    total_results_show: 'Se muestran {limit} de {total} resultados.',
    trigger_send_data_success_message: 'La información se envió a {url}.',
    trigger_send_data_waring_modal_message:
      'Está a punto de enviar información médica protegida a un destino ({url}) fuera de Rareze. Esta transacción no tiene garantía y no está protegida por los términos del acuerdo de asociado comercial de Rareze.',
    type_insert_x_here: 'Escriba o inserte {_itemName} aquí',
    unsupported_columns_columns_column_names_are_not_supported:
      'Columnas no admitidas: las columnas {columnNames} no son compatibles',
    upcomingvisitscount_upcoming_visits: '{upcomingVisitsCount} próximas visitas',
    updatedusers_user_updated: '{updatedUsers} usuario actualizado',
    updatedusers_users_updated: '{updatedUsers} usuarios actualizados',
    use_credit_card_ending: 'Usar la tarjeta de crédito que termina en {last4}',
    user_has_a_visit_scheduled_today: '{full_name} tiene una visita hoy a las {time} con:',
    user_has_a_visit_scheduled_today_message:
      'Podrá unirse a la visita {impendingTime} minutos antes de que comience. Mientras tanto, puede explorar la aplicación.',
    username_appointment_with_provider_scheduled_for:
      'La cita de {visitUserName} con {providerName} está agendada para {scheduledDTStr}',
    username_connection_is_unstable: 'La conexión de {userName} es inestable.',
    valid_insurance_required: 'Se requiere un seguro válido para {practiceName}',
    value_required_for_field_caption: 'Ingrese un valor para {fieldCaption}',
    video_lobby_android_permission_advice_step_1: 'Toque el símbolo {icon} en la barra de direcciones.',
    video_lobby_android_permission_advice_step_2: 'Abra "{Permissions}".',
    video_lobby_android_permission_advice_step_3:
      'Asegúrese de que los permisos de {Camera} y {Microphone} estén {switched_on}.',
    video_lobby_ios_permission_advice_step_1: 'Toque el símbolo {icon} en la barra de direcciones.',
    video_lobby_ios_permission_advice_step_2: 'Abra "{website_settings}".',
    video_lobby_ios_permission_advice_step_3:
      'Elija "{Allow}" para la cámara y el micrófono, y después haga clic en "{Done}"',
    waiting_for_provider_to_join_call: 'Esperando a que {full_name} se una a la llamada.',
    waiting_to_join_modal_message: '{full_name} está listo y esperando que te unas!',
    was_domain_intentional: '¿ {domain} intencional?',
    we_just_send_a_code_sent_code_by:
      'Acabamos de enviar un código {sentCodeBy} . Una vez que lo reciba, ingréselo a continuación.',
    we_need_to_know_if_firstname_is_a_dependent: 'Necesitamos saber si {firstName} es un dependiente',
    weight_converted_kg: 'Total en libras: {value}',
    weight_converted_lbs: 'Total en kilogramos: {value}',
    white_label_name_will_now_ask_for_your_permission:
      '{whiteLabelName} le pedirá permiso para acceder a la cámara o al micrófono y así establecer la videollamada.',
    you_can_now_join_your_visit_with_providername:
      'Ahora puede unirse a su visita con {providerName}.\n {practiceName}',
    you_have_a_new_visit_in_practice_name:
      'Tiene una nueva visita en {practiceName}.\n¿Le gustaría cambiar de práctica para unirse a su visita?',
    you_have_a_scheduled_visit:
      'Tiene una visita agendada en {practiceName} que comienza pronto.\n¿Le gustaría unirse a su visita?',
    you_have_a_scheduled_visit_different_practice:
      'Tiene una visita agendada en {practiceName} que comienza pronto.\n¿Le gustaría cambiar de práctica para unirse a su visita?',
    you_must_accept_practice_name_terms_of_use: 'Debe aceptar las condiciones de uso de {practiceName}',
    you_want_delete_item: '¿Está seguro de que desea eliminar este elemento ({_itemName})?',
    you_will_be_logged_out_in: 'Su sesión se cerrará en {countDown} segundos.',
    you_will_only_be_able_to_use_practice_name:
      'Solo podrá usar {practiceName} para visitas de atención de urgencia.',
    your_invitation_could_not_be_sent:
      'No se pudo enviar su invitación a {patientName} . Por favor, inténtelo de nuevo más tarde.',
    your_patient_has_canceled_your_visit: 'Su paciente, {patientName}, canceló su visita.',
    your_provider_has_canceled_your_visit: 'Su proveedor, {providerName}, canceló su visita.',
  }),
  advocate_patient_added_alert_message: patientAdded,
  advocate_patient_checked_in_alert_message: patientAdded,
  attachment_uploaded_info: firstComplete(
    [['fileName', 'fullName', 'uploadedAt'], '{fileName} - Subido por {^^fullName} en {uploadedAt}'],
    [['fullName', 'uploadedAt'], 'Subido por {^^fullName} en {uploadedAt}'],
    [['uploadedAt'], 'Subido en {uploadedAt}'],
    [['fullName'], 'Subido por\n{^^fullName}'],
  ),
  custom_terms: practiceTerms(
    'Condiciones de uso',
    (practiceName, link) => `He leído y he aceptado las ${link} de ${practiceName}.`,
  ),
  invalid_date: firstComplete(
    [['field'], 'Fecha especificada no válida para {^^field}'],
    [[], 'Fecha no válida'],
  ),
};
