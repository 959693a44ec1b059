/** The fixed names under which the key-value store keeps things. */
export const ekeys = {
  privacy_approve_key: 'login_privacy_approve_key',
  show_privacy_key: 'global_show_privacy_key',
  global_dns_key: 'global_dns_api_key',
  login_authorize_key: 'login_user_authorize_key',
  /** Whose entry to the login was used last. */
  login_flag_key: 'login_last_flag_key',
  upload_token_key: 'login_user_upload_token_key',
  bluetooth_print_key: 'bluetooth_print_setting_key',
  bluetooth_print_spec_key: 'bluetooth_print_spec_key',
  retail_isshowimage_key: 'retail_isshowimage_key',
  stock_iszerodepot_key: 'stock_iszerodepot_key',
  mention_newmessage_key: 'mention_newmessage_key',
  office_newmessage_key: 'office_newmessage_key',
  cart_count_key: 'global_storage_key_cartCount',
} as const;
