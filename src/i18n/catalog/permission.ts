import type { MessageCatalog } from '@/core/texts/translator';

export const permissionTexts = {
  'permission.alarmKit': 'Zolvi需要设置闹钟，以便提醒准时响铃。',
  'permission.camera': 'Zolvi需要使用相机，以便拍摄照片并找出其中的日程。',
  'permission.faceId': 'Zolvi需要使用面容识别，以便确认是你本人。',
  'permission.microphone': 'Zolvi需要使用麦克风，以便将你说的话转成文字。',
  'permission.photoLibrary': 'Zolvi需要访问照片，以便选择图片和倒数日背景。',
  'permission.photoLibraryAdd': 'Zolvi需要保存照片的权限，以便将倒数日图片存入相册。',
} satisfies MessageCatalog;
