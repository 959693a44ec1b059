import { day } from '../dates.ts';

export interface OfficeState {
  /** The wholesaler's people; some of them have an account to log in with. */
  staff: Staff[];
}

export interface Staff {
  Id: number;
  Name: string;
  /** Also the login of those who have an account. */
  Mobile: string;
  /** 1 a sales clerk, who looks after stores; 0 everybody else. */
  DutyType: 0 | 1;
  Post: string;
  Department: string;
  Face: string;
  AddTime: string;
}

/** Department: post and names; a "*" marks sales clerks. The ids count on from 11. */
const PEOPLE = `总经办: 经理 陈经理
销售部: 业务员* 刘洋 何伟, 经理 赵敏, 业务员* 周晓婷 马俊 孙艺 高磊 林佳怡 郭强 罗丹 谢文博 唐慧 韩冰
仓储部: 主管 沈建平, 仓管员 董大勇 潘丽 蒋浩 余秀芳
配送部: 主管 姚军, 司机 任志刚 卢海波 汪鹏
财务部: 主管 顾雅琴, 会计 夏雪, 出纳 方圆
客服部: 客服 石静 龚小燕 万芳`;

const WOMEN = '赵敏 周晓婷 孙艺 林佳怡 罗丹 唐慧 潘丽 余秀芳 顾雅琴 夏雪 方圆 石静 龚小燕 万芳'.split(' ');

export function seedOffice(): OfficeState {
  const staff: Staff[] = [];
  for (const line of PEOPLE.split('\n')) {
    const [Department = '', groups = ''] = line.split(': ');
    for (const group of groups.split(', ')) {
      const [post = '', ...names] = group.split(' ');
      const DutyType = post.endsWith('*') ? 1 : 0;
      for (const Name of names) {
        const Id = 11 + staff.length;
        const Mobile = String(13800000990 + Id * 11);
        staff.push({
          Id,
          Name,
          Mobile,
          DutyType,
          Post: post.replace('*', ''),
          Department,
          Face: `/images/face-${WOMEN.includes(Name) ? [1, 4][Id % 2] : [2, 3, 5, 6][Id % 4]}.png`,
          AddTime: day(-900 + Id * 20),
        });
      }
    }
  }
  return { staff };
}
