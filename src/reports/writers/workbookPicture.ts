import { DRAWING_NAMESPACES, XML_DECLARATION } from './workbookXml';

/** A PNG picture on top of the first cells. All measurements are in EMU (12,700 per point). */
export interface WorksheetPicture {
  readonly name: string;
  readonly png: Uint8Array;
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

export function worksheetPictureXml({ name, left, top, width, height }: WorksheetPicture): string {
  const extent = `cx="${width}" cy="${height}"`;
  return [
    `${XML_DECLARATION}<xdr:wsDr ${DRAWING_NAMESPACES}><xdr:oneCellAnchor>`,
    `<xdr:from><xdr:col>0</xdr:col><xdr:colOff>${left}</xdr:colOff><xdr:row>0</xdr:row><xdr:rowOff>${top}</xdr:rowOff></xdr:from>`,
    `<xdr:ext ${extent}/><xdr:pic>`,
    `<xdr:nvPicPr><xdr:cNvPr id="1" name="${name}"/><xdr:cNvPicPr><a:picLocks noChangeAspect="1"/></xdr:cNvPicPr></xdr:nvPicPr>`,
    '<xdr:blipFill><a:blip r:embed="rId1"/><a:stretch><a:fillRect/></a:stretch></xdr:blipFill>',
    `<xdr:spPr><a:xfrm><a:off x="0" y="0"/><a:ext ${extent}/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></xdr:spPr>`,
    '</xdr:pic><xdr:clientData/></xdr:oneCellAnchor></xdr:wsDr>',
  ].join('');
}
