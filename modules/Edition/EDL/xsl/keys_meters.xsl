<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:template match="edition" mode="body">
    <xsl:call-template name="single-header"/>
    <h1><xsl:call-template name="title"/></h1>
    <xsl:call-template name="keys"/>
    <xsl:call-template name="meters"/>
    <xsl:call-template name="single-ending"/>
  </xsl:template>
</xsl:stylesheet>
