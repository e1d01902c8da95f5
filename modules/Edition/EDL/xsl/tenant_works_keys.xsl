<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:template match="edition" mode="body">
    <xsl:call-template name="single-header">
      <xsl:with-param name="deposit">
        <xsl:for-each select="$agreement/lease/depositAmount[string()][. != 0]">
          <p class="group">Dépôt de garantie : <xsl:apply-templates select="." mode="amount"/>€</p>
        </xsl:for-each>
      </xsl:with-param>
    </xsl:call-template>
    <h1><xsl:call-template name="title"/></h1>
    <h2>Réparations Locatives</h2>
    <xsl:call-template name="single-repairs"/>
    <xsl:call-template name="keys"/>
    <xsl:call-template name="single-debt"/>
  </xsl:template>
</xsl:stylesheet>
