<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:output method="xml" encoding="utf-8" indent="yes"
    doctype-public="-//W3C//DTD XHTML 1.0 Transitional//EN"
    doctype-system="http://www.w3.org/TR/xhtml1/DTD/xhtml1-transitional.dtd"/>

  <!-- Without the report's indentation, string(x) tells whether x holds anything. -->
  <xsl:strip-space elements="*"/>

  <xsl:variable name="edition" select="/edition"/>
  <xsl:variable name="record" select="/edition/visit/visitIF"/>
  <xsl:variable name="agreement" select="/edition/visit/visitIF/agreement[string()]"/>
  <xsl:variable name="visited" select="/edition/visit/visitEstate"/>
  <xsl:variable name="home" select="/edition/visit/visitEstate/estate"/>

  <xsl:template match="/">
    <html lang="fr">
      <head>
        <title><xsl:call-template name="title"/></title>
        <link rel="stylesheet" type="text/css" href="{$look-path}"/>
        <style type="text/css"><xsl:value-of select="$look-rules" disable-output-escaping="yes"/></style>
      </head>
      <body>
        <xsl:apply-templates select="edition" mode="body"/>
      </body>
    </html>
  </xsl:template>

  <xsl:template name="title">
    <xsl:value-of select="concat($application-name, ' ')"/>
    <xsl:choose>
      <xsl:when test="$record/type = 'I'">entrant </xsl:when>
      <xsl:when test="$record/type = 'PI'">pré-entrant </xsl:when>
      <xsl:when test="$record/type = 'O'">sortant </xsl:when>
      <xsl:when test="$record/type = 'PO'">pré-sortant </xsl:when>
      <xsl:when test="$record/type = 'V'">visite </xsl:when>
      <xsl:when test="$record/type = 'GO'">sortie garage </xsl:when>
      <xsl:when test="$record/type = 'HR'">récupération logement </xsl:when>
      <xsl:when test="$record/type = 'H' or $record/type = 'B'">huissier </xsl:when>
      <xsl:when test="$record/type = 'MI'">enquête mutation </xsl:when>
      <xsl:when test="$record/type = 'SI'">contre-enquête </xsl:when>
    </xsl:choose>
    <xsl:text>n° </xsl:text>
    <xsl:apply-templates select="$edition/visit/label"/>
  </xsl:template>
</xsl:stylesheet>
