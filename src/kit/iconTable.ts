import addCircleLine from '@iconify-icons/mingcute/add-circle-line';
import addLine from '@iconify-icons/mingcute/add-line';
import aiming2Line from '@iconify-icons/mingcute/aiming-2-line';
import alertLine from '@iconify-icons/mingcute/alert-line';
import alipayFill from '@iconify-icons/mingcute/alipay-fill';
import back2Line from '@iconify-icons/mingcute/back-2-line';
import bankCardFill from '@iconify-icons/mingcute/bank-card-fill';
import bankFill from '@iconify-icons/mingcute/bank-fill';
import billLine from '@iconify-icons/mingcute/bill-line';
import box3Line from '@iconify-icons/mingcute/box-3-line';
import briefcaseFill from '@iconify-icons/mingcute/briefcase-fill';
import briefcaseLine from '@iconify-icons/mingcute/briefcase-line';
import building1Fill from '@iconify-icons/mingcute/building-1-fill';
import building1Line from '@iconify-icons/mingcute/building-1-line';
import building2Line from '@iconify-icons/mingcute/building-2-line';
import calendar3Line from '@iconify-icons/mingcute/calendar-3-line';
import calendarLine from '@iconify-icons/mingcute/calendar-line';
import calendarTimeAddLine from '@iconify-icons/mingcute/calendar-time-add-line';
import cardPayFill from '@iconify-icons/mingcute/card-pay-fill';
import cardPayLine from '@iconify-icons/mingcute/card-pay-line';
import celebrateLine from '@iconify-icons/mingcute/celebrate-line';
import cellphoneLine from '@iconify-icons/mingcute/cellphone-line';
import certificateLine from '@iconify-icons/mingcute/certificate-line';
import chartBarLine from '@iconify-icons/mingcute/chart-bar-line';
import chartLineLine from '@iconify-icons/mingcute/chart-line-line';
import chartPie2Line from '@iconify-icons/mingcute/chart-pie-2-line';
import chat3Fill from '@iconify-icons/mingcute/chat-3-fill';
import chat3Line from '@iconify-icons/mingcute/chat-3-line';
import checkCircleFill from '@iconify-icons/mingcute/check-circle-fill';
import checkCircleLine from '@iconify-icons/mingcute/check-circle-line';
import checkLine from '@iconify-icons/mingcute/check-line';
import clipboardLine from '@iconify-icons/mingcute/clipboard-line';
import closeCircleLine from '@iconify-icons/mingcute/close-circle-line';
import closeLine from '@iconify-icons/mingcute/close-line';
import comment2Line from '@iconify-icons/mingcute/comment-2-line';
import commentLine from '@iconify-icons/mingcute/comment-line';
import compassFill from '@iconify-icons/mingcute/compass-fill';
import compassLine from '@iconify-icons/mingcute/compass-line';
import contacts3Fill from '@iconify-icons/mingcute/contacts-3-fill';
import contacts3Line from '@iconify-icons/mingcute/contacts-3-line';
import copperCoinFill from '@iconify-icons/mingcute/copper-coin-fill';
import copperCoinLine from '@iconify-icons/mingcute/copper-coin-line';
import copy2Line from '@iconify-icons/mingcute/copy-2-line';
import couponLine from '@iconify-icons/mingcute/coupon-line';
import currencyCnyFill from '@iconify-icons/mingcute/currency-cny-fill';
import delete2Line from '@iconify-icons/mingcute/delete-2-line';
import departmentLine from '@iconify-icons/mingcute/department-line';
import docFill from '@iconify-icons/mingcute/doc-fill';
import document2Line from '@iconify-icons/mingcute/document-2-line';
import documentFill from '@iconify-icons/mingcute/document-fill';
import downLine from '@iconify-icons/mingcute/down-line';
import downSmallFill from '@iconify-icons/mingcute/down-small-fill';
import download2Fill from '@iconify-icons/mingcute/download-2-fill';
import download2Line from '@iconify-icons/mingcute/download-2-line';
import edit2Line from '@iconify-icons/mingcute/edit-2-line';
import exchangeCnyLine from '@iconify-icons/mingcute/exchange-cny-line';
import eyeCloseLine from '@iconify-icons/mingcute/eye-close-line';
import eyeLine from '@iconify-icons/mingcute/eye-line';
import fileZipFill from '@iconify-icons/mingcute/file-zip-fill';
import filterLine from '@iconify-icons/mingcute/filter-line';
import flag1Line from '@iconify-icons/mingcute/flag-1-line';
import flashFill from '@iconify-icons/mingcute/flash-fill';
import flashLine from '@iconify-icons/mingcute/flash-line';
import flashlightLine from '@iconify-icons/mingcute/flashlight-line';
import gridFill from '@iconify-icons/mingcute/grid-fill';
import gridLine from '@iconify-icons/mingcute/grid-line';
import groupLine from '@iconify-icons/mingcute/group-line';
import handHeartLine from '@iconify-icons/mingcute/hand-heart-line';
import heartFill from '@iconify-icons/mingcute/heart-fill';
import heartbeatLine from '@iconify-icons/mingcute/heartbeat-line';
import home3Fill from '@iconify-icons/mingcute/home-3-fill';
import home3Line from '@iconify-icons/mingcute/home-3-line';
import hornLine from '@iconify-icons/mingcute/horn-line';
import idcardLine from '@iconify-icons/mingcute/idcard-line';
import inventoryLine from '@iconify-icons/mingcute/inventory-line';
import leftLine from '@iconify-icons/mingcute/left-line';
import linkFill from '@iconify-icons/mingcute/link-fill';
import listCheckLine from '@iconify-icons/mingcute/list-check-line';
import locationLine from '@iconify-icons/mingcute/location-line';
import lockLine from '@iconify-icons/mingcute/lock-line';
import mailFill from '@iconify-icons/mingcute/mail-fill';
import mailOpenLine from '@iconify-icons/mingcute/mail-open-line';
import medalLine from '@iconify-icons/mingcute/medal-line';
import message3Line from '@iconify-icons/mingcute/message-3-line';
import message4Fill from '@iconify-icons/mingcute/message-4-fill';
import minimizeLine from '@iconify-icons/mingcute/minimize-line';
import momentFill from '@iconify-icons/mingcute/moment-fill';
import momentLine from '@iconify-icons/mingcute/moment-line';
import navigationLine from '@iconify-icons/mingcute/navigation-line';
import newsLine from '@iconify-icons/mingcute/news-line';
import package2Line from '@iconify-icons/mingcute/package-2-line';
import pdfFill from '@iconify-icons/mingcute/pdf-fill';
import phoneLine from '@iconify-icons/mingcute/phone-line';
import photoAlbumFill from '@iconify-icons/mingcute/photo-album-fill';
import picFill from '@iconify-icons/mingcute/pic-fill';
import picLine from '@iconify-icons/mingcute/pic-line';
import pigMoneyLine from '@iconify-icons/mingcute/pig-money-line';
import qqFill from '@iconify-icons/mingcute/qq-fill';
import radar2Line from '@iconify-icons/mingcute/radar-2-line';
import receiveMoneyLine from '@iconify-icons/mingcute/receive-money-line';
import refresh2Line from '@iconify-icons/mingcute/refresh-2-line';
import refundCnyFill from '@iconify-icons/mingcute/refund-cny-fill';
import refundCnyLine from '@iconify-icons/mingcute/refund-cny-line';
import rightLine from '@iconify-icons/mingcute/right-line';
import routeLine from '@iconify-icons/mingcute/route-line';
import safariFill from '@iconify-icons/mingcute/safari-fill';
import safeShield2Fill from '@iconify-icons/mingcute/safe-shield-2-fill';
import safeShieldLine from '@iconify-icons/mingcute/safe-shield-line';
import saleLine from '@iconify-icons/mingcute/sale-line';
import scanLine from '@iconify-icons/mingcute/scan-line';
import searchLine from '@iconify-icons/mingcute/search-line';
import serviceLine from '@iconify-icons/mingcute/service-line';
import settings3Line from '@iconify-icons/mingcute/settings-3-line';
import share2Line from '@iconify-icons/mingcute/share-2-line';
import shareForwardFill from '@iconify-icons/mingcute/share-forward-fill';
import shareForwardLine from '@iconify-icons/mingcute/share-forward-line';
import shoppingBag1Fill from '@iconify-icons/mingcute/shopping-bag-1-fill';
import shoppingBag1Line from '@iconify-icons/mingcute/shopping-bag-1-line';
import shoppingCart1Fill from '@iconify-icons/mingcute/shopping-cart-1-fill';
import shoppingCart1Line from '@iconify-icons/mingcute/shopping-cart-1-line';
import shoppingCart2Line from '@iconify-icons/mingcute/shopping-cart-2-line';
import sitemapLine from '@iconify-icons/mingcute/sitemap-line';
import starFill from '@iconify-icons/mingcute/star-fill';
import starLine from '@iconify-icons/mingcute/star-line';
import store2Line from '@iconify-icons/mingcute/store-2-line';
import storeLine from '@iconify-icons/mingcute/store-line';
import targetLine from '@iconify-icons/mingcute/target-line';
import taskLine from '@iconify-icons/mingcute/task-line';
import thumbUp2Fill from '@iconify-icons/mingcute/thumb-up-2-fill';
import thumbUp2Line from '@iconify-icons/mingcute/thumb-up-2-line';
import timeFill from '@iconify-icons/mingcute/time-fill';
import timeLine from '@iconify-icons/mingcute/time-line';
import transfer3Line from '@iconify-icons/mingcute/transfer-3-line';
import transferVerticalLine from '@iconify-icons/mingcute/transfer-vertical-line';
import trophyLine from '@iconify-icons/mingcute/trophy-line';
import truckLine from '@iconify-icons/mingcute/truck-line';
import upLine from '@iconify-icons/mingcute/up-line';
import upSmallFill from '@iconify-icons/mingcute/up-small-fill';
import user3Fill from '@iconify-icons/mingcute/user-3-fill';
import user3Line from '@iconify-icons/mingcute/user-3-line';
import user4Fill from '@iconify-icons/mingcute/user-4-fill';
import user4Line from '@iconify-icons/mingcute/user-4-line';
import userAdd2Line from '@iconify-icons/mingcute/user-add-2-line';
import userAddLine from '@iconify-icons/mingcute/user-add-line';
import userHeartLine from '@iconify-icons/mingcute/user-heart-line';
import userStarLine from '@iconify-icons/mingcute/user-star-line';
import videoLine from '@iconify-icons/mingcute/video-line';
import walkLine from '@iconify-icons/mingcute/walk-line';
import wallet3Line from '@iconify-icons/mingcute/wallet-3-line';
import wallet4Fill from '@iconify-icons/mingcute/wallet-4-fill';
import wallet4Line from '@iconify-icons/mingcute/wallet-4-line';
import wechatFill from '@iconify-icons/mingcute/wechat-fill';
import wechatPayFill from '@iconify-icons/mingcute/wechat-pay-fill';
import world2Fill from '@iconify-icons/mingcute/world-2-fill';
import xlsFill from '@iconify-icons/mingcute/xls-fill';
import type { GlyphData } from './Glyph';
import { theme } from './theme';

// The logo: a T among tiles, as goods stand on a shelf.
const logo: GlyphData = {
  body:
    '<path fill="currentColor" d="M5.7 1.2h.9a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-.9a4.5 4.5 0 0 1 4.5-4.5zM9.85 1.2h4.3a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1zM17.4 1.2h.9a4.5 4.5 0 0 1 4.5 4.5v.9a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1zM9.85 8.75h4.3a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1zM9.85 16.3h4.3a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1z"/>' +
    '<path fill="currentColor" fill-opacity=".28" d="M2.3 8.75h4.3a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1zM17.4 8.75h4.3a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-4.3a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1zM2.3 16.3h4.3a1.1 1.1 0 0 1 1.1 1.1v4.3a1.1 1.1 0 0 1-1.1 1.1h-.9a4.5 4.5 0 0 1-4.5-4.5v-.9a1.1 1.1 0 0 1 1.1-1.1zM17.4 16.3h4.3a1.1 1.1 0 0 1 1.1 1.1v.9a4.5 4.5 0 0 1-4.5 4.5h-.9a1.1 1.1 0 0 1-1.1-1.1v-4.3a1.1 1.1 0 0 1 1.1-1.1z"/>',
};

// The corner of a chosen chip, its tick cut out so that one colour fills it.
const coverCheck: GlyphData = {
  body: '<path fill="currentColor" fill-rule="evenodd" d="M24 1v23H1zM11.9 19.1l1.5-1.5 2.3 2.2 4.5-5.4 1.6 1.4-6 7.1z"/>',
};

const ring: GlyphData = {
  body: '<path fill="currentColor" fill-rule="evenodd" d="M12 2a10 10 0 1 1 0 20 10 10 0 0 1 0-20zm0 1.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17z"/>',
};

const noPicture: GlyphData = {
  body: `${picLine.body}<path fill="currentColor" d="M3.5 2 22 20.500l-1.500 1.500L2 3.500z"/>`,
};

// The stamp on a coupon that was taken: two rings around the words for it.
const stamp: GlyphData = {
  width: 48,
  height: 48,
  body:
    '<path fill="currentColor" fill-rule="evenodd" d="M24 1a23 23 0 1 1 0 46 23 23 0 0 1 0-46zm0 1.8a21.2 21.2 0 1 0 0 42.4 21.2 21.2 0 0 0 0-42.4zm0 1.9a19.3 19.3 0 1 1 0 38.6 19.3 19.3 0 0 1 0-38.6zm0 .8a18.5 18.5 0 1 0 0 37 18.5 18.5 0 0 0 0-37z"/>' +
    '<path fill="currentColor" d="M7.9 19.2L7.9 20.5L15 20.5L15 22.9L9.8 22.9L9.8 21.4L8.4 21.4L8.4 26.7C8.4 28.5 9.1 28.9 11.3 28.9C11.8 28.9 14.5 28.9 15.1 28.9C17.2 28.9 17.7 28.3 17.9 26.1C17.5 26 16.9 25.8 16.5 25.6C16.4 27.2 16.2 27.5 15 27.5C14.3 27.5 11.8 27.5 11.3 27.5C10 27.5 9.8 27.4 9.8 26.7L9.8 24.3L15 24.3L15 24.8L16.4 24.8L16.4 19.2ZM20.5 22.1C20.9 22.5 21.4 23.1 21.7 23.5L22.6 22.8C22.3 22.5 21.8 22 21.4 21.6ZM24.2 21.2L24.2 26.6L25.4 26.6L25.4 22.2L27.7 22.2L27.7 26.6L29 26.6L29 21.2L26.8 21.2L27.2 20.3L29.2 20.3L29.2 19.1L24 19.1L24 20.3L26 20.3C25.9 20.6 25.8 20.9 25.7 21.2ZM26.1 22.6C26 26.3 26 27.6 23.4 28.3C23.6 28.6 24 29 24.1 29.3C25.4 28.9 26.1 28.3 26.6 27.4C27.2 28 28.1 28.7 28.5 29.2L29.4 28.4C28.9 27.9 28 27.1 27.3 26.6L26.7 27.1C27.1 26 27.1 24.6 27.2 22.6ZM21.2 18.5C20.7 19.8 19.7 21.4 18.5 22.3C18.8 22.5 19.2 22.9 19.4 23.2C20.2 22.5 20.9 21.6 21.5 20.6C22.2 21.3 23 22.2 23.4 22.8L24.2 21.8C23.7 21.2 22.8 20.3 22.1 19.5C22.2 19.3 22.3 19.1 22.4 18.8ZM19.5 23.5L19.5 24.7L22.1 24.7C21.8 25.3 21.4 26 21.1 26.5L20.4 25.9L19.5 26.6C20.3 27.4 21.3 28.5 21.8 29.1L22.8 28.3C22.6 28.1 22.3 27.7 21.9 27.4C22.6 26.4 23.3 25.1 23.7 24L22.9 23.5L22.7 23.5ZM39.1 21C38.9 22.3 38.5 23.5 38.1 24.5C37.6 23.5 37.3 22.3 37.1 21ZM35.5 19.7L35.5 21L35.9 21C36.2 22.9 36.7 24.6 37.3 26C36.7 26.9 36 27.7 35.1 28.2C35.4 28.5 35.8 28.9 36 29.2C36.8 28.7 37.5 28 38.1 27.2C38.6 28 39.2 28.6 39.9 29.1C40.2 28.8 40.6 28.3 40.9 28.1C40 27.6 39.4 26.9 38.8 26C39.7 24.4 40.2 22.4 40.5 19.9L39.6 19.7L39.4 19.7ZM30.1 26.5L30.4 27.8L33.4 27.3L33.4 29.2L34.8 29.2L34.8 27L35.7 26.9L35.7 25.7L34.8 25.9L34.8 20.2L35.4 20.2L35.4 19L30.2 19L30.2 20.2L30.8 20.2L30.8 26.4ZM32.2 20.2L33.4 20.2L33.4 21.4L32.2 21.4ZM32.2 22.5L33.4 22.5L33.4 23.8L32.2 23.8ZM32.2 24.9L33.4 24.9L33.4 26.1L32.2 26.2Z"/>',
};

/** Every picture that is named in the app. */
export const IconTable = {
  ft_home: home3Line,
  ft_home_on: home3Fill,
  ft_goods: shoppingBag1Line,
  ft_goods_on: shoppingBag1Fill,
  ft_classify: gridLine,
  ft_classify_on: gridFill,
  ft_car: shoppingCart1Line,
  ft_car_on: shoppingCart1Fill,
  ft_user: user3Line,
  ft_user_on: user3Fill,
  ft_fast: flashLine,
  ft_fast_on: flashFill,
  ft_interaction: chat3Line,
  ft_interaction_on: chat3Fill,
  ft_discover: compassLine,
  ft_discover_on: compassFill,
  ft_workmoment: momentLine,
  ft_workmoment_on: momentFill,
  ft_customer: contacts3Line,
  ft_customer_on: contacts3Fill,
  ft_work: briefcaseLine,
  ft_work_on: briefcaseFill,
  ft_office: building1Line,
  ft_office_on: building1Fill,
  phone: cellphoneLine,
  psd: lockLine,
  auth: safeShieldLine,
  company: building2Line,
  invite: mailOpenLine,
  user: user3Line,
  eye: eyeLine,
  eye_close: eyeCloseLine,
  back: leftLine,
  add: addLine,
  fenxiang: shareForwardLine,
  filter: filterLine,
  icon_set: settings3Line,
  icon_detail: idcardLine,
  trash: delete2Line,
  share_wx: wechatFill,
  share_pyq: momentFill,
  share_qq: qqFill,
  share_zone: starFill,
  share_msg: message4Fill,
  share_email: mailFill,
  share_browser: world2Fill,
  share_safari: safariFill,
  share_link: linkFill,
  share_img: picFill,
  share_save: download2Fill,
  share: share2Line,
  share_full: shareForwardFill,
  pay_prestore: wallet4Fill,
  pay_unionpay: bankCardFill,
  pay_alipay: alipayFill,
  pay_wechat: wechatPayFill,
  pay_credit: safeShield2Fill,
  pay_card: cardPayFill,
  pay_remit: bankFill,
  pay_cash: currencyCnyFill,
  icon_png: picFill,
  icon_gif: photoAlbumFill,
  icon_txt: documentFill,
  icon_pdf: pdfFill,
  icon_word: docFill,
  icon_excel: xlsFill,
  icon_rar: fileZipFill,
  icon_zip: fileZipFill,
  icon_activity: celebrateLine,
  icon_add: addCircleLine,
  icon_add_share: userAdd2Line,
  icon_arrears: billLine,
  icon_buy: shoppingCart1Line,
  icon_callon: walkLine,
  icon_card: idcardLine,
  icon_champion: trophyLine,
  icon_channel: routeLine,
  icon_close: closeLine,
  icon_comment: commentLine,
  icon_commission: pigMoneyLine,
  icon_cooperation: handHeartLine,
  icon_copy: copy2Line,
  icon_coupon: couponLine,
  icon_credit: certificateLine,
  icon_curve: chartLineLine,
  icon_customer: contacts3Line,
  icon_dagou: checkCircleLine,
  icon_daifahuo: package2Line,
  icon_daifukuan: wallet4Line,
  icon_daipingjia: comment2Line,
  icon_dairuzhang: receiveMoneyLine,
  icon_daishenhe: clipboardLine,
  icon_daishouhuo: truckLine,
  icon_dealing: exchangeCnyLine,
  icon_delete: closeCircleLine,
  icon_distribution: sitemapLine,
  icon_distributionorder: document2Line,
  icon_download: download2Line,
  icon_flag: flag1Line,
  icon_goods: box3Line,
  icon_grade: copperCoinLine,
  icon_group: groupLine,
  icon_interaction_add: addLine,
  icon_interaction_search: searchLine,
  icon_interaction_user: user4Line,
  icon_line: listCheckLine,
  icon_loc: locationLine,
  icon_mall: store2Line,
  icon_money: wallet3Line,
  icon_msg: message3Line,
  icon_myloc: aiming2Line,
  icon_navi: navigationLine,
  icon_news: newsLine,
  icon_order: clipboardLine,
  icon_presale: calendarTimeAddLine,
  icon_product: shoppingBag1Line,
  icon_promotion: saleLine,
  icon_radar: radar2Line,
  icon_rank: chartBarLine,
  icon_ranking: medalLine,
  icon_receivables: receiveMoneyLine,
  icon_recruit: userAddLine,
  icon_relationship: heartbeatLine,
  icon_reserve: shoppingCart2Line,
  icon_retail: billLine,
  icon_retreat: back2Line,
  icon_retreat_order: refundCnyLine,
  icon_salesman: userStarLine,
  icon_search: searchLine,
  icon_send: truckLine,
  icon_sharemall: storeLine,
  icon_shortage: inventoryLine,
  icon_signin: calendar3Line,
  icon_spread: chartPie2Line,
  icon_subdistribution: departmentLine,
  icon_success: checkCircleFill,
  icon_tel: phoneLine,
  icon_trend: targetLine,
  icon_tuihuan: back2Line,
  icon_tuihuanhuo: refundCnyLine,
  icon_video: videoLine,
  icon_view: gridLine,
  icon_visit: userHeartLine,
  icon_warn: alertLine,
  icon_yiwancheng: taskLine,
  icon_yizhifu: cardPayLine,
  radar_order: documentFill,
  purchase_mount: copperCoinFill,
  retreat_mount: refundCnyFill,
  arrow_down: downLine,
  arrow_left: leftLine,
  arrow_right: rightLine,
  arrow_up: upLine,
  up: upSmallFill,
  down: downSmallFill,
  btn_loc: aiming2Line,
  calendar: calendarLine,
  check: checkLine,
  clock: timeLine,
  comment: commentLine,
  conversion: transfer3Line,
  default_ico: user4Fill,
  dianhua: phoneLine,
  download: download2Line,
  edit: edit2Line,
  focus: thumbUp2Line,
  focus_full: thumbUp2Fill,
  horn: hornLine,
  location: locationLine,
  love: heartFill,
  moregroup: groupLine,
  moreprev: calendarTimeAddLine,
  notice_comment: comment2Line,
  notice_receive: checkCircleLine,
  pentagram: starFill,
  refresh: refresh2Line,
  scan: scanLine,
  scan_bg: scanLine,
  service: serviceLine,
  shopping_car: shoppingCart1Line,
  sort: transferVerticalLine,
  star: starLine,
  star_on: starFill,
  tel: phoneLine,
  time: timeLine,
  time_fill: timeFill,
  tips: flashlightLine,
  minus: minimizeLine,
  radio_on: checkCircleFill,
  picture: picLine,
  cover_check: coverCheck,
  lingqu: stamp,
  radio: ring,
  picture_off: noPicture,
  pruvo: logo,
} satisfies Record<string, GlyphData>;

export type IconName = keyof typeof IconTable;

// Marks that people know by their colour; the rest is grey, or in the brand colour when switched on.
const ownColours: Partial<Record<IconName, string>> = {
  share_wx: '#07C160',
  share_pyq: '#07C160',
  share_qq: '#12B7F5',
  share_zone: '#E0A100',
  share_msg: '#1F7A4D',
  share_email: '#2B6BD8',
  share_browser: '#2B6BD8',
  share_safari: '#2B6BD8',
  share_link: '#646A73',
  share_img: '#E8742C',
  share_save: '#2B6BD8',
  pay_unionpay: '#00707A',
  pay_alipay: '#1677FF',
  pay_wechat: '#07C160',
  pay_credit: '#E8742C',
  pay_card: '#2B6BD8',
  pay_remit: '#2B6BD8',
  pay_cash: '#E0A100',
  icon_png: '#1F7A4D',
  icon_gif: '#E8742C',
  icon_txt: '#646A73',
  icon_pdf: '#D8291F',
  icon_word: '#2B6BD8',
  icon_excel: '#1F7A4D',
  icon_rar: '#E0A100',
  icon_zip: '#E0A100',
  icon_success: '#1F7A4D',
};

const inBrand = /_on$|^focus_full$|^pruvo$|^pay_prestore$/;

const isIcon = (name: string): name is IconName => Object.hasOwn(IconTable, name);

/** The drawing of a name; nothing when it is not known. */
export const drawingOf = (name: string): GlyphData | undefined => (isIcon(name) ? IconTable[name] : undefined);

/** The colour that a picture has by itself. */
export function colourOf(name: string): string {
  const own = isIcon(name) ? ownColours[name] : undefined;
  return own ?? (inBrand.test(name) ? theme.primaryColor : theme.textSecond);
}
