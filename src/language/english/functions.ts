/*
 * Holds the English sentences that have gaps for values, keyed by message name. Plain templates go
 * through one helper as a group, and its result is spread into the exported object; the few
 * messages whose wording depends on the device, on which values are present or on a practice's
 * terms are built one by one after it. A gap is a name in braces, sometimes with a mark before it,
 * and its spelling differs between messages: `fullName` in one, `full_name` in another. Singular
 * and plural wordings are separate keys, so the choice between them lies with whoever picks the
 * key.
 */
import { byDevice, firstComplete, practiceTerms, sentences } from '../sentences';

export const functions = {
  ...sentences({
    add_another_section: 'Add another {section}',
    age_must_be_max_age_or_below: 'Age must be {maxAge} or below',
    age_must_be_min_age_or_above: 'Age must be {minAge} or above',
    an_invitation_has_been_sent_to: 'An invitation has been sent to {patientName}',
    are_you_currently_in_the_state: 'Are you currently in the state of {state}?',
    at_date: 'at {date}',
    attachment_limit_can_not_exceed: 'Cannot exceed {limit} MB per attachment.',
    attendee_connected: 'Attendee {userName} has been connected',
    attendee_disconnected: 'Attendee {userName} has been disconnected',
    attendee_want_access_visit: '{attendeeName} would like access to the visit.',
    by_email_to_email: 'by email to {email}',
    by_phone_number_phone_number: 'to phone number {phoneNumber}',
    call_me_voice_number: 'Call me {voiceNumber}',
    confirm_fullnames_insurance_information: "Confirm {fullName}'s Insurance Information",
    confirm_iam_in_us_state:
      'I confirm that I am currently in the US state of {stateCode} and would like to proceed.',
    confirm_user_information: "Confirm {fullName}'s Information",
    consent_to_practice_name_accessing_your_health_data:
      'You must consent to {practiceName} accessing your health history before you can proceed',
    create_an_account_with_practicename: 'Create an Account with {practiceName}',
    createdusers_user_created: '{createdUsers} User created',
    createdusers_users_created: '{createdUsers} Users created',
    // A date pattern: the brackets keep the word from being read as one.
    date_at_time: '{date} [at] {time}',
    date_at_time_no_brackets: '{date} at {time}',
    date_at_time_period_no_brackets: '{date}, at {time}.',
    degraded_video_quality_warning:
      '{name} is having network issues degrading video quality. May soon fallback to audio only!',
    delete_list_item: 'Delete {itemName}',
    did_you_mean: 'Did you mean {domain}?',
    dob_must_be_after: 'DOB must be after {givenDate}',
    dont_have_insurance: 'I do not have or wish to use insurance for {fullName}',
    duration_min: '{minutes} min.',
    duration_minutes: '{minutes} minutes',
    ending_in_last4: 'Ending in {last4}',
    enter_insurance_information: "Enter {fullName}'s Insurance Information",
    enter_valid_answer: 'Please fill in {question}',
    enter_valid_answer_option: 'Please make a selection for {question}',
    environment_changed_to_env: 'Environment changed to "{env}"',
    error_attempting_set_practice_to: 'Error attempting to set practice to: {practiceHandle}',
    error_scheduling_block_spanning_multiple_days:
      'Scheduling blocks can not span days. {+fullName} day starts at {dayStart} in {timezone}.',
    errors_count_error_see_preview_error_report:
      '{errorsCount} Error: See preview error report for instructions on how to fix error',
    errors_count_errors_see_preview_error_report:
      '{errorsCount} Errors: See preview error report for instructions on how to fix errors',
    estimated_duration_minutes: 'Estimated Duration: {estimatedMinutes} minutes',
    estimated_wait: '{estimatedTimeFormated} estimated wait',
    field_caption_required: '{fieldCaption} required',
    field_required: '{fieldName} required',
    fullname_has_been_recognized_for_awards: '{fullName} has been recognized for {awards}.',
    fullnames_account: "{fullName}'s Account",
    gre_confirm_i_am_in: 'I confirm that I will be in {stateCode} at the time of my visit.',
    health_record_confirmed_at: 'Health record confirmed at: {value}',
    health_record_list_of_items: 'List of {itemNamePlural}',
    height_converted_in: 'Total inches: {value}',
    heshe_enjoys_hobbies: '{^heShe} enjoys {hobbies}',
    hi_first_name: 'Hi {first_name},',
    i_agree_and_authorize_practice_name_to_utilize:
      'I agree and authorize {practiceName} to utilize my insurance information for billing purposes',
    i_agree_to_grant_practice_name_access_to_my_health_history:
      'I agree to grant {practiceName} access to my health history.',
    i_fullname_as_guarantor_agree_to_acept:
      'I, {fullName}, as guarantor, agree to accept administrative and financial responsibility for this patient, and am legally authorized to consent to treatment.',
    in_order_to_verify_fullnames_insurance:
      "In order to verify {fullName}'s insurance, please confirm that the information below is correct",
    in_requesting_a_visit_with:
      'In requesting a visit with {providerName}, I agree to give {providerName}, and his/her colleagues access to my personal information, health history, and visit history.',
    insurance_changes_made_to_personal_information:
      "Changes have been made to {name}'s personal information.",
    insurance_please_reverify_most_recent_changes:
      "Please re-verify your insurance with the most recent changes to {name}'s personal information.",
    insurance_validation_communication_error:
      'We are unable to contact your insurance company at the moment. Please try again later or call {supportPhone} for assistance.',
    insurance_validation_remaining_attempts: '({remainingAttempts} attempts remaining)',
    insurance_verified_success: "Success! {fullName}'s insurance has been verified",
    invalid_value_for_field_caption: 'Invalid value for {fieldCaption}',
    is_a_specialties_specialist_who: 'is a {specialties} specialist who',
    joined_at: '(Joined at {joinTime})',
    last_updated: 'Last updated - {date} at {time}',
    location_autodetected_to_state: 'Auto Detected location to {currentState} in US',
    looks_like_there_are_errors_count_errors_in_your_file:
      'Looks like there are {errorsCount} errors in your file.',
    looks_like_there_is_errors_count_error_in_your_file:
      'Looks like there is {errorsCount} error in your file.',
    min_field_value: '{field} must be {value} or greater',
    more_items: '{count} more',
    need_help_phone_number: 'Need Help? {phoneNumber}',
    new_term: 'We noticed you typed {domain} - please edit the email if this was unintentional',
    not_available_until: 'Not available until {scheduledDateTime}',
    notify_me_at_by: 'Notify me at {phoneNumber} by',
    or_call_the_patient_via_telephone_at: 'or call the patient via telephone at: {phoneNumber}',
    other_conditions_question_description:
      'Has {fullName} been diagnosed with any medical conditions we should be aware of (i.e. diabetes, arthritis, etc...)?',
    other_family_history_question_description:
      'Does someone in {fullNamePossesive} family have a medical condition we should be aware of?',
    other_general_allergies_question_description: 'Does {fullName} have any known allergies?',
    other_medication_allergies_question_description: 'Does {fullName} have any medication allergies?',
    other_medications_question_description: 'Does {fullName} take any medications?',
    other_procedures_question_description: 'Has {fullName} had any recent medical procedures?',
    other_would_you_like_to_add_insurance: 'Would you like to add insurance for {fullName}?',
    patient_connected: 'Patient {userName} has connected',
    patient_disconnected: 'Patient {userName} has disconnected',
    patient_has_a_visit_on: '{patientName} has a visit on',
    patient_has_a_visit_with_provider:
      '{patientName} has a visit on {time} with {providerName}.\nIn order to see your provider at this scheduled time you must confirm this visit.\n{practiceName}',
    patient_has_canceled_visit: 'Your patient, {full_name}, has canceled your visit.',
    patient_location_state: 'Patient location: {state}',
    patient_name_visit_is_starting: '{patientName} visit is starting',
    patient_not_here: '{name} is not here',
    please_check_in_now:
      'Please check in now and confirm your appointment details. Visits can be joined up to {bufferWindow} minutes early to enable camera & microphone.',
    please_contact_practice_name_with_external_link:
      'Please contact {practiceName} at {practicePhoneLink} or go to {externalUrlLink} to schedule an appointment.',
    please_contact_practice_name_without_external_link:
      'Please contact {practiceName} at {practicePhoneLink} to schedule an appointment.',
    please_list_any_known_x: 'Please list any known {_itemName}',
    poor_network_connection_we_turned_off:
      'Poor Network Connection. We turned off {userName} video to improve audio quality.',
    practice_signing_tos:
      'In signing in to {practiceName}, I agree to give {practiceName} and its healthcare providers and staff access to my personal information, health history, and visit history.',
    practicename_current: '{practiceName} (Current)',
    prescription_created_success: '{item} created successfully!',
    prescription_deleted_error: 'Unable to delete {item}',
    prescription_deleted_success: '{item} deleted successfully!',
    prescription_save_error: 'Unable to save {item}!',
    prescription_saved_success: '{item} saved successfully!',
    provider_connected: 'Provider {userName} has connected',
    provider_disconnected: 'Provider {userName} has disconnected',
    provider_is_ready_waiting_you_join: '{^^full_name} is ready and waiting for you to join!',
    questions_page_header_description:
      'Many employer groups or providers are using {practiceName} with their patients. Select "Add Provider or Group" to link your account.',
    received_his_her_undergraduate_degree_from:
      'received {hisHer} undergraduate degree from {undergraduateAlmaMater} in {undergraduateDegree}. After {undergraduateAlmaMater}, {heShe} completed {hisHer} medical school education at {medSchool} in {medSchoolGradYear}.',
    save_list_item: 'Save {itemName}',
    save_up_to_favorites: 'Save up to {value} favorites.',
    saved_item_title: 'Saved {itemName}',
    saved_items_will_be_submitted: 'Saved {_itemName} will be able to be submitted in visit.',
    scheduled_for: 'Scheduled for {scheduledDateTime}',
    send_authentication_code_sms:
      'To reset your password, we need to send you an authentication code. Your code will be sent via SMS to the phone number ending in {smsLastFour}.',
    send_me_a_email_email: 'Send me a email {email}',
    send_me_a_text_sms_number: 'Send me a text {smsNumber}',
    show_me_android_step_1: 'Tap on the {icon} symbol in your address bar. Then tap on Permissions.',
    show_me_ios_step_1:
      'Tap on the {icon} symbol in your address bar (this may be at either the top or bottom of your screen). Then tap on Website Settings.',
    signature_must_match_current_users_name: 'Signature must exactly match your name: "{name}"',
    skipped_users_count_duplicated_user: 'Skipped: {usersCount} Duplicated user',
    skipped_users_count_duplicated_users: 'Skipped: {usersCount} Duplicated users',
    sorry_provider_not_available_select_different_provider:
      "We're sorry, it appears {name} in no longer available. Please select different provider to see now, or schedule an appointment.",
    submitted_on: '- Submitted on {date} -',
    success_users_count_user_created: 'Success: {usersCount} user created',
    success_users_count_users_created: 'Success: {usersCount} Users created',
    successfully_set_practice_to: 'Successfully set practice to: {practiceHandle}',
    system_error:
      'A system error occurred. Please try again. If the problem persists, contact technical support at {phone}.',
    the_following_link_could_not_be_copied_to_the_clipboard:
      'The following link could not be copied to the clipboard: {link}. Please, manually copy it or try again later.',
    total_results_show: '{limit} of {total} results shown.',
    trigger_send_data_success_message: 'Info has been sent to {url}.',
    trigger_send_data_waring_modal_message:
      "You are about to submit PHI to a destination ({url}) outside of Rareze. This transaction is not warrantied, and is not protected by the terms of Rareze's Business Associate Agreement.",
    type_insert_x_here: 'Type / insert {_itemName} here',
    unsupported_columns_columns_column_names_are_not_supported:
      'Unsupported Columns: Columns {columnNames} are not supported',
    upcomingvisitscount_upcoming_visits: '{upcomingVisitsCount} Upcoming Visits',
    updatedusers_user_updated: '{updatedUsers} User updated',
    updatedusers_users_updated: '{updatedUsers} Users updated',
    use_credit_card_ending: 'Use credit card ending in {last4}',
    user_has_a_visit_scheduled_today: '{full_name} has a visit today at {time} with:',
    user_has_a_visit_scheduled_today_message:
      'You will be able to join the visit {impendingTime} minutes before it starts. Feel free to explore the app.',
    username_appointment_with_provider_scheduled_for:
      '{visitUserName} appointment with {providerName} is scheduled for {scheduledDTStr}',
    username_connection_is_unstable: '{userName} connection is unstable.',
    valid_insurance_required: 'Valid insurance is required for {practiceName}',
    value_required_for_field_caption: 'Please enter a value for the {fieldCaption}',
    video_lobby_android_permission_advice_step_1: 'Tap on the {icon} symbol in your URL bar.',
    video_lobby_android_permission_advice_step_2: 'Open "{Permissions}."',
    video_lobby_android_permission_advice_step_3:
      'Make sure both {Camera} and {Microphone} permissions are {switched_on}.',
    video_lobby_ios_permission_advice_step_1: 'Tap on the {icon} symbol in your URL bar.',
    video_lobby_ios_permission_advice_step_2: 'Open "{website_settings}."',
    video_lobby_ios_permission_advice_step_3:
      'Set both Camera & Microphone to "{Allow}", then click "{Done}"',
    waiting_for_provider_to_join_call: 'Waiting for {full_name} to join the call.',
    waiting_to_join_modal_message: '{full_name} is ready and waiting for you to join!',
    was_domain_intentional: 'Was {domain} intentional?',
    we_just_send_a_code_sent_code_by:
      'We just sent a code {sentCodeBy}. Once you receive it, please enter it below.',
    we_need_to_know_if_firstname_is_a_dependent: 'We need to know if {firstName} is a dependent?',
    weight_converted_kg: 'Total pounds: {value}',
    weight_converted_lbs: 'Total kilograms: {value}',
    white_label_name_will_now_ask_for_your_permission:
      '{whiteLabelName} will now ask for your permission to access camera and/or microphone in order to establish video call.',
    you_can_now_join_your_visit_with_providername:
      'You can now join your visit with {providerName}.\n{practiceName}',
    you_have_a_new_visit_in_practice_name:
      'You have a new visit in {practiceName}.\nWould you like to switch practices to join your visit?',
    you_have_a_scheduled_visit:
      'You have a scheduled visit in {practiceName} that is starting soon.\nWould you like to join your visit?',
    you_have_a_scheduled_visit_different_practice:
      'You have a scheduled visit in {practiceName} that is starting soon.\nWould you like to switch practices to join your visit?',
    you_must_accept_practice_name_terms_of_use: 'You must accept the {practiceName} terms of use',
    you_want_delete_item: 'Are you sure you want to delete this {_itemName}?',
    you_will_be_logged_out_in: 'You will be logged out in {countDown} seconds.',
    you_will_only_be_able_to_use_practice_name:
      'You will only be able to use {practiceName} for urgent care visits.',
    your_invitation_could_not_be_sent:
      'Your invitation to {patientName} could not be sent. Please, try again later.',
    your_patient_has_canceled_your_visit: 'Your patient, {patientName}, has canceled your visit.',
    your_provider_has_canceled_your_visit: 'Your provider, {providerName}, has canceled your visit.',
  }),
  advocate_patient_added_alert_message: byDevice(
    'Successfully added patient {first_name} {last_name}!',
    'Would you like to check in as Patient {first_name} {last_name}?',
  ),
  advocate_patient_checked_in_alert_message: byDevice(
    'Successfully checked in patient {first_name} {last_name}!',
    'Would you like to check in as Patient {first_name} {last_name}?',
  ),
  attachment_uploaded_info: firstComplete(
    [['fileName', 'fullName', 'uploadedAt'], '{fileName} - Uploaded by {^^fullName} at {uploadedAt}'],
    [['fullName', 'uploadedAt'], 'Uploaded by {^^fullName} at {uploadedAt}'],
    [['uploadedAt'], '{uploadedAt}'],
    [['fullName'], 'Uploaded by\n{^^fullName}'],
  ),
  custom_terms: practiceTerms(
    'Terms of Use',
    (practiceName, link) => `I have read and I agree to the ${practiceName} ${link}`,
  ),
  invalid_date: firstComplete([['field'], 'Invalid date specified for {^^field}'], [[], 'Invalid date']),
};
