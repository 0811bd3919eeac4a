/*
 * Describes cities as regions with a handful of meeting places, each with a name, an address and
 * coordinates. The rows hold just what differs between places, and a helper puts the names of
 * province and city in front. `satisfies` checks the table while keeping its literal keys, so
 * other code can derive a type of the valid city keys from it.
 */
import type { Region } from '../tables/series.ts'

/**
 * `name` begins with the city and `address` with province and city, so both can be read without
 * the `City` they belong to.
 */
export interface Place {
  name: string
  address: string
  /** Longitude first. */
  at: string
}

/**
 * `location` separates province and city with a comma, while the addresses of the places run them
 * together.
 */
export interface City {
  /** As accounts show it. */
  location: string
  /**
   * Beijing, Shanghai and Chongqing have a province but no `cityName` or `cityId`. Code that reads
   * a region has to fall back to the province, as `city` does.
   */
  region: Region
  places: readonly Place[]
}

/**
 * For Hangzhou, the row 断桥 becomes the name 杭州市断桥 with the address 浙江省杭州市西湖区北山街, and the location
 * is 浙江省,杭州市. For Shanghai, the row 武康路 becomes 上海市武康路 at 上海市徐汇区武康路, and the location is just 上海市.
 * The coordinates are passed on as they are written.
 */
function city(region: Region, places: [name: string, street: string, at: string][]): City {
  // The rows must leave out the city's name, or it would appear twice.
  const name = region.cityName ?? region.provinceName
  // Without a city the province stands alone. Joining the two regardless would write the text
  // `undefined` into the address.
  const whole = region.cityName ? region.provinceName + region.cityName : region.provinceName
  return {
    location: region.cityName ? `${region.provinceName},${region.cityName}` : region.provinceName,
    region,
    places: places.map(([place, street, at]) => ({ name: `${name}${place}`, address: whole + street, at })),
  }
}

/** The cities where the demo photographers work, with places to meet at. */
export const cities = {
  hangzhou: city({ provinceName: '浙江省', provinceId: '330000', cityName: '杭州市', cityId: '330100' }, [
    ['断桥', '西湖区北山街', '120.148732,30.242489'],
    ['曲院风荷', '西湖区北山街89号', '120.135214,30.252861'],
    ['茅家埠', '西湖区龙井路', '120.117806,30.239117'],
    ['天目里', '西湖区天目山路398号', '120.101532,30.273418'],
    ['小河直街', '拱墅区小河路', '120.139845,30.313726'],
  ]),
  shanghai: city({ provinceName: '上海市', provinceId: '310000' }, [
    ['武康路', '徐汇区武康路', '121.438312,31.208945'],
    ['外滩源', '黄浦区圆明园路', '121.488624,31.243157'],
    ['苏州河畔', '静安区光复路', '121.466418,31.245276'],
    ['徐汇滨江', '徐汇区龙腾大道', '121.459836,31.178523'],
    ['思南公馆', '黄浦区思南路', '121.468127,31.216834'],
  ]),
  chengdu: city({ provinceName: '四川省', provinceId: '510000', cityName: '成都市', cityId: '510100' }, [
    ['玉林西路', '武侯区玉林西路', '104.057613,30.631874'],
    ['望江楼公园', '武侯区望江路30号', '104.091425,30.632318'],
    ['东郊记忆', '成华区建设南支路4号', '104.119836,30.672145'],
    ['西岭雪山', '大邑县西岭镇', '103.208571,30.691462'],
  ]),
  beijing: city({ provinceName: '北京市', provinceId: '110000' }, [
    ['角楼', '东城区五四大街', '116.397128,39.923914'],
    ['五道营胡同', '东城区五道营胡同', '116.415238,39.948726'],
    ['798艺术区', '朝阳区酒仙桥路4号', '116.495317,39.984215'],
    ['颐和园', '海淀区新建宫门路19号', '116.275416,39.999847'],
  ]),
  xiamen: city({ provinceName: '福建省', provinceId: '350000', cityName: '厦门市', cityId: '350200' }, [
    ['沙坡尾', '思明区大学路', '118.087316,24.439528'],
    ['环岛路', '思明区环岛南路', '118.131745,24.432867'],
    ['鼓浪屿', '思明区龙头路', '118.067428,24.447315'],
  ]),
  dali: city({ provinceName: '云南省', provinceId: '530000', cityName: '大理白族自治州', cityId: '532900' }, [
    ['洱海生态廊道', '大理市环海西路', '100.187325,25.712846'],
    ['喜洲麦田', '大理市喜洲镇', '100.132748,25.851237'],
    ['苍山脚下', '大理市大理镇三月街', '100.152618,25.694173'],
  ]),
  guangzhou: city({ provinceName: '广东省', provinceId: '440000', cityName: '广州市', cityId: '440100' }, [
    ['永庆坊', '荔湾区恩宁路99号', '113.239415,23.117826'],
    ['沙面', '荔湾区沙面大街', '113.245127,23.108364'],
    ['东山口', '越秀区庙前西街', '113.294836,23.123518'],
  ]),
  shenzhen: city({ provinceName: '广东省', provinceId: '440000', cityName: '深圳市', cityId: '440300' }, [
    ['华侨城创意园', '南山区锦绣北街2号', '113.985427,22.541836'],
    ['深圳湾公园', '南山区滨海大道', '113.953618,22.518247'],
    ['大鹏较场尾', '龙岗区大鹏街道', '114.501832,22.573416'],
  ]),
  xian: city({ provinceName: '陕西省', provinceId: '610000', cityName: '西安市', cityId: '610100' }, [
    ['大唐芙蓉园', '雁塔区芙蓉西路99号', '108.974126,34.214873'],
    ['永宁门', '碑林区南大街', '108.946835,34.251427'],
    ['青龙寺', '雁塔区铁炉庙村一号', '108.988714,34.236518'],
  ]),
  qingdao: city({ provinceName: '山东省', provinceId: '370000', cityName: '青岛市', cityId: '370200' }, [
    ['小麦岛', '崂山区麦岛路', '120.428516,36.055237'],
    ['八大关', '市南区居庸关路', '120.355724,36.052148'],
    ['大学路', '市南区大学路', '120.336418,36.064835'],
  ]),
  chongqing: city({ provinceName: '重庆市', provinceId: '500000' }, [
    ['山城步道', '渝中区中兴路', '106.574127,29.551638'],
    ['下浩里', '南岸区下浩正街', '106.589246,29.558724'],
    ['鹅岭二厂', '渝中区鹅岭正街1号', '106.538715,29.552416'],
  ]),
  suzhou: city({ provinceName: '江苏省', provinceId: '320000', cityName: '苏州市', cityId: '320500' }, [
    ['平江路', '姑苏区平江路', '120.633518,31.316427'],
    ['艺圃', '姑苏区文衙弄5号', '120.609836,31.318245'],
    ['金鸡湖', '工业园区星港街', '120.687412,31.313578'],
  ]),
  wuhan: city({ provinceName: '湖北省', provinceId: '420000', cityName: '武汉市', cityId: '420100' }, [
    ['东湖凌波门', '武昌区东湖南路', '114.372518,30.543826'],
  ]),
} satisfies Record<string, City>
